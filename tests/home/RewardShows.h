#pragma once

#include "app/dialog/DialogService.h"
#include "data/rewards/RewardGiver.h"
#include "home/rewards/claim/ClaimDialog.h"
#include "home/rewards/claim/RewardClaimAnimation.h"

// Give a reward and show it, as the game's features do.

inline const RewardList& SixRewards() {
    using enum RewardType;
    static const RewardList rewards{
        MakeUnlimitedReward(Life, 120), MakeReward(Coin, 1000), MakeUnlimitedReward(Rocket, 30),
        MakeReward(Hammer, 2),          MakeReward(Life, 3),    MakeReward(AnvilGlove, 1)};
    return rewards;
}

inline ClaimDialog* GiveAndShow(const std::shared_ptr<RewardData>& reward, const std::string& viewPath = "",
                                ClaimOptions options = {}) {
    RewardGiver::Give({reward}, {.reason = "Test"});
    if (!viewPath.empty()) options.view = LoadTemplate<RewardBase>(viewPath);
    return OpenDialog<ClaimDialog>(reward, options);
}

inline void OfferChoice(RewardList options) {
    RewardClaimAnimation& host = RewardClaimAnimation::Create();
    host.StartRoutine(host.PresentChoice(MakeRewardContainer(RewardType::Selectable, std::move(options)), {3, 7, 0},
                                         [](const auto& option) { RewardGiver::Give({option}, {.reason = "Test"}); }));
}

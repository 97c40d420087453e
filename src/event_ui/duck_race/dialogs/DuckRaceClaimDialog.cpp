#include "event_ui/duck_race/dialogs/DuckRaceClaimDialog.h"

#include "analytics/InventoryChangedData.h"
#include "app/log/Attempt.h"
#include "app/resources/ResourcesService.h"
#include "data/rewards/RewardGiver.h"
#include "events/EventNames.h"
#include "events/duck_race/DuckRaceAnalyticsHelper.h"
#include "events/duck_race/DuckRaceEventService.h"

REGISTER_COMPONENT(DuckRaceClaimDialog);

void DuckRaceClaimDialog::Initialize(int rank, std::shared_ptr<RewardData> chest, Vec3 from,
                                     DuckRaceClaimActions actions) {
    struct Look {
        const char *line, *chestSuffix;
    };
    constexpr Look looks[] = {{"You finished!", ""},
                              {"You finished first!", "1stRank"},
                              {"You finished second!", "2ndRank"},
                              {"You finished third!", "3thRank"}};
    const Look& look = looks[rank >= 1 && rank <= DuckRaceProgress::PodiumSize ? rank : 0];
    _chest = std::move(chest);
    _actions = std::move(actions);
    ClaimDialog::Initialize(
        _chest, {.title = EventNames::DuckRace,
                 .info = look.line,
                 .view = ResourcesService::Instance().GetTemplate<RewardBase>(
                     std::string("UI/RankedChestReward/DuckRace/DuckRaceClaimRewardChest") + look.chestSuffix),
                 .from = from,
                 .startScale = 1,
                 .restHeight = -0.028f,
                 .onComplete = [] { DuckRaceEventService::Instance().ProcessEventData(); }});
}

void DuckRaceClaimDialog::OnRewardArrived() {
    if (!DuckRaceEventService::Instance().IsRewardClaimable()) return;  // another save was opened during the flight
    const auto markClaimed = [this] {
        _actions.onClaim();
        Attempt(LogTag::DuckRace, "Reporting the claim",
                [this] { DuckRaceAnalyticsHelper::SendEventRewardClaimAnalyticsData(_chest->Rewards); });
    };
    RewardGiver::Give({_chest}, {.reason = InventoryChangedData::DuckRaceRewardBox, .markClaimed = markClaimed});
}

void DuckRaceClaimDialog::PlayFadeOutAnimation() {
    _actions.onAfterClaim();
    ClaimDialog::PlayFadeOutAnimation();
}

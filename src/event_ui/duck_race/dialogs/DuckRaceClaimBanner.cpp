#include "event_ui/duck_race/dialogs/DuckRaceClaimBanner.h"

#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "event_ui/duck_race/ShowOnly.h"
#include "events/duck_race/DuckRaceEventService.h"

REGISTER_COMPONENT(DuckRaceClaimBanner);

static constexpr float ChestShakeDelay = 0.45f;

void DuckRaceClaimBanner::Describe(Description<DuckRaceClaimBanner>& d) {
    FIELDS(RelativeContainer, ClaimButton, Animator, Chests);
}

void DuckRaceClaimBanner::ShowClaimBanner(int rank, DuckRaceClaimActions actions, bool isAnimated) {
    if (IsBannerActivated()) return;
    _rank = rank;
    _actions = std::move(actions);
    RelativeContainer->SetActive(true);
    ClaimButton->AssignAction(UserFlowAction::DuckRaceClaimButton, [this] { ClaimReward(); });
    ShowOnly(Chests, rank - 1);
    Animator->PlayAt("ClaimBannerSlideIn", isAnimated ? 0 : 1);
    if (!isAnimated) return;
    AudioService::Instance().Play(AudioTag::UI_Shop_Expand);
    DelayedCall(ChestShakeDelay, [] { AudioService::Instance().Play(AudioTag::Item_Plane_UiPop); }, this);
}

void DuckRaceClaimBanner::ClaimReward() {
    if (_isClaimed) return;
    const int difficulty = DuckRaceEventService::Instance().CurrentDifficulty();
    const auto rewards = DuckRaceEventService::GetRewards(_rank, difficulty);
    if (rewards->Rewards.empty())
        return LogManager::LogError(
            LogTag::DuckRace,
            Format("User tried to claimed a reward with rank {0} on difficulty {1} but reward data is null!", _rank,
                   difficulty));
    _isClaimed = true;
    _actions.onBeforeClaim();
    Animator->Play("ClaimBannerSlideOut");
    const Ref<SceneObject> chest = Chests[size_t(_rank - 1)];
    chest->SetActive(false);  // the claim dialog's chest takes its place
    OpenDialog<DuckRaceClaimDialog>(_rank, rewards, chest->Position(), _actions);
}

/*
 * Shows the final standings and carries the player's reward from the header to the claim
 * animation. Initialize places the stage's containers and stores the result, so it must come
 * before Show, which reads it. Show then branches on the rank: a rewarded rank gets its reward
 * prepared and waits for a press, another is claimed at once and its button just closes. A
 * successful claim hands the reward and this dialog to the stage, and OnAnimationFinished ends the
 * stage and closes the dialog.
 */
#include "event_ui/champions_league/ChampionsLeagueResultDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "data/rewards/RewardDataUtils.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "events/EventNames.h"
#include "events/champions_league/ChampionsLeagueAnalyticsHelper.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/rewards/claim/ClaimStage.h"
#include "home/rewards/views/RewardBase.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

REGISTER_COMPONENT(ChampionsLeagueResultDialog);

using ResultDialog = ChampionsLeagueResultDialog;

// The times are frames at 60 per second: coins hit after 35 frames, about 0.58 s, other rewards
// after 25, about 0.42 s.
static constexpr float RestScale = 3.2f, CoinHitTime = 35 / 60.0f, DefaultHitTime = 25 / 60.0f;
static constexpr float CoinBackdropFadeDuration = 23 / 60.0f;

static ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }

void ResultDialog::Describe(Description<ResultDialog>& d) {
    d.Base<ChampionsLeagueScrollableDialog>();
    FIELDS(ClaimButton, ClaimButtonText, RankText, NoReward, RewardPlace, Stage, CoinRewards, DefaultReward);
}

// The call without arguments runs the base's setup. The containers take the place and scale of
// RewardPlace before PrepareReward instantiates the reward inside them.
void ResultDialog::Initialize(const InfoMeta& result) {
    Initialize();
    Stage->RewardContainer->SetPosition(RewardPlace->Position());
    Stage->RewardScaleContainer->SetLocalScale(RewardPlace->LocalScale());
    RankText->SetText(Format("#{0}", result.rank()));
    UpdateInfoMeta(result);
}

void ResultDialog::Show(ShowOptions options) {
    ChampionsLeagueScrollableDialog::Show(options);  // settles the sorting order that the reward takes
    ChampionsLeagueAnalyticsHelper::SendEventRewardResultAnalyticsData(*_infoMeta);
    const bool hasReward = _infoMeta->rank() <= ChampionsLeagueEventService::LastRewardedRank;
    ClaimButtonText->SetText(hasReward ? "Claim" : "Continue");
    NoReward->SetActive(!hasReward);
    CloseButton->Object()->SetActive(!hasReward);
    if (hasReward) return PrepareReward();
    ClaimButton->AssignAction([this] { DefaultCloseButtonAction(); });
    League().ClaimResult(*_infoMeta);
}

/// After the claim, the service already tells the time of the next league.
void ResultDialog::UpdateRemainingTimeText() { RemainingTimeText->ShowTime(0); }

// With three entries in CoinRewards, ranks 1 to 3 win coins and rank 4 gets DefaultReward. The
// check has no lower bound, which is why the rank must be at least 1.
bool ResultDialog::WinsCoins() const { return _infoMeta->rank() <= int(CoinRewards.size()); }

// A coin rank uses its own template and the first reward of the list: rank 2 takes CoinRewards[1].
// Other ranks get the whole list wrapped in one chest. Particles are stopped while the reward
// waits in the header.
void ResultDialog::PrepareReward() {
    const int rank = _infoMeta->rank();
    const RewardList rewards = RewardDataUtils::GetChampionsLeagueRewards(rank);
    _reward =
        Instantiate(WinsCoins() ? CoinRewards[size_t(rank - 1)] : DefaultReward, Stage->RewardScaleContainer.Get());
    _reward->StopAllParticles();
    _reward->Initialize(WinsCoins() ? rewards.front() : MakeRewardContainer(RewardType::Chest, rewards), *this);
    ClaimButton->AssignAction(UserFlowAction::ChampionsLeagueClaimButton, [this] { OnClaimButtonPressed(); });
}

// Closing counts as claiming while a reward is prepared, so it can't be left behind. Once claimed,
// a further press ends at the guard in OnClaimButtonPressed and doesn't cut the animation short.
void ResultDialog::OnCloseButtonPressed() { _reward || _claimed ? OnClaimButtonPressed() : DefaultCloseButtonAction(); }

void ResultDialog::OnClaimButtonPressed() {
    // The exchange sets the flag and returns its old value, so a second press stops here. If the
    // service then refuses the claim, the dialog closes without an animation.
    if (std::exchange(_claimed, true)) return;
    League().ClaimResult(*_infoMeta) ? PlayClaimAnimation() : DefaultCloseButtonAction();
}

// ---- the show ----

void ResultDialog::PlayClaimAnimation() {
    // Input is off before the show starts. The same hitTime goes to the stage and to the callback,
    // which keeps the glow and the haptic tap in step with the hit.
    SetInteractionsActive(false);
    const float hitTime = WinsCoins() ? CoinHitTime : DefaultHitTime;
    Stage
        ->PlayResult(*_reward, *this,
                     {.eventName = EventNames::ChampionsLeague,
                      .standings = RelativeContainer.Get(),
                      .restScale = RestScale,
                      .hitTime = hitTime})
        .InsertCallback(hitTime, [this] {
            _reward->GlowParticle->Play();  // coins don't start it themselves
            HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        });
}

Sorting ResultDialog::GetSortingOffset() const {
    return {SortingLayerUtils::DialogLayerId, GetSortingOrderDiff(DialogSortingOrder)};
}

void ResultDialog::PlayFadeOutText() { Stage->PlayFadeOutText(); }

void ResultDialog::PlayFadeOutAnimation() {
    if (WinsCoins())
        Stage->FadeOutWithBackdrop(0, CoinBackdropFadeDuration);  // they need the top bar in view at once
    else
        Stage->FadeOutWithBackdrop();
}

// The flag is ignored: the stage is ended and the dialog closed whether or not the animation ran
// to its end.
void ResultDialog::OnAnimationFinished(bool) {
    Stage->End();
    DefaultCloseButtonAction();
}

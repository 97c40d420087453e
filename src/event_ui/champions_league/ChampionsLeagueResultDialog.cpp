#include "event_ui/champions_league/ChampionsLeagueResultDialog.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "data/rewards/RewardDataUtils.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "events/EventNames.h"
#include "events/champions_league/ChampionsLeagueAnalyticsHelper.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/rewards/claim/ClaimStage.h"
#include "home/rewards/views/RewardBase.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

REGISTER_COMPONENT(ChampionsLeagueResultDialog);

using ResultDialog = ChampionsLeagueResultDialog;

static constexpr float RestScale = 3.2f;
static constexpr float FlightDuration = 25 / 60.0f, CoinHitTime = 35 / 60.0f, HitSoundTime = 0.25f;
static constexpr float FadeStartTime = 13 / 60.0f, FadeDuration = 0.2f;
static constexpr float CoinBackdropFadeDuration = 23 / 60.0f, BackdropFadeDelay = 0.6f, BackdropFadeDuration = 0.45f;

static ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }

void ResultDialog::Describe(Description<ResultDialog>& d) {
    d.Base<ChampionsLeagueScrollableDialog>();
    FIELDS(ClaimButton, ClaimButtonText, RankText, NoReward, RewardPlace, Stage, CoinRewards, DefaultReward);
}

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

bool ResultDialog::WinsCoins() const { return _infoMeta->rank() <= int(CoinRewards.size()); }

void ResultDialog::PrepareReward() {
    const int rank = _infoMeta->rank();
    const RewardList rewards = RewardDataUtils::GetChampionsLeagueRewards(rank);
    _reward =
        Instantiate(WinsCoins() ? CoinRewards[size_t(rank - 1)] : DefaultReward, Stage->RewardScaleContainer.Get());
    _reward->StopAllParticles();
    _reward->Initialize(WinsCoins() ? rewards.front() : MakeRewardContainer(RewardType::Chest, rewards), *this);
    ClaimButton->AssignAction(UserFlowAction::ChampionsLeagueClaimButton, [this] { OnClaimButtonPressed(); });
}

void ResultDialog::OnCloseButtonPressed() { _reward || _claimed ? OnClaimButtonPressed() : DefaultCloseButtonAction(); }

void ResultDialog::OnClaimButtonPressed() {
    if (std::exchange(_claimed, true)) return;
    League().ClaimResult(*_infoMeta) ? PlayClaimAnimation() : DefaultCloseButtonAction();
}

// ---- the show ----

void ResultDialog::PlayClaimAnimation() {
    SetInteractionsActive(false);
    Stage->TapToClaimButton->Object()->SetActive(true);
    Stage->SetText(Format("{0}\nReward!", EventNames::ChampionsLeague), "Tap to Claim", "");
    Stage->Begin([this] { _reward->StartCollectToSourceAnimation(*this); });
    Stage->PlayBackgroundFadeIn();
    ModalBackdropService::Instance().FadeIn();
    AudioService::Instance().Play(AudioTag::Trophy_Reward_Approach);

    Sequence show(this);
    show.Append(MoveWorldTo(Stage->RewardContainer, Vec3(), FlightDuration).SetEase(Ease::InCubic));
    show.Join(ScaleTo(Stage->RewardScaleContainer, RestScale, FlightDuration).SetEase(Ease::InCubic));
    show.InsertCallback(FadeStartTime, [this] { FadeOutStandings(); });
    show.InsertCallback(HitSoundTime, [] { AudioService::Instance().Play(AudioTag::Main_Reward_Hit); });
    show.InsertCallback(FlightDuration, [this] {
        Stage->PlayRewardHitToTarget();
        Stage->AnimateText();
    });
    show.InsertCallback(WinsCoins() ? CoinHitTime : FlightDuration, [this] {
        _reward->PlayHitActions();
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        Stage->SetTapEnabled(true);
    });
}

void ResultDialog::FadeOutStandings() {
    for (ParticleSystem* const particles : RelativeContainer->GetComponentsBelow<ParticleSystem>()) particles->Stop();
    // An animator would overwrite the fading alpha of what it drives.
    for (Animator* const animator : RelativeContainer->GetComponentsBelow<Animator>()) animator->SetEnabled(false);
    FadeBelowTo(RelativeContainer, 0, FadeDuration).OnComplete([this] { RelativeContainer->SetActive(false); });
}

Sorting ResultDialog::GetSortingOffset() const {
    return {SortingLayerUtils::DialogLayerId, GetSortingOrderDiff(DialogSortingOrder)};
}

void ResultDialog::PlayFadeOutText() { Stage->PlayFadeOutText(); }

/// Coins need the top bar in view at once.
void ResultDialog::PlayFadeOutAnimation() {
    DelayedCall(
        WinsCoins() ? 0 : BackdropFadeDelay,
        [this] {
            Stage->PlayBackgroundFadeOut();
            ModalBackdropService::Instance().FadeOut(WinsCoins() ? CoinBackdropFadeDuration : BackdropFadeDuration);
        },
        this);
}

void ResultDialog::OnAnimationFinished(bool) {
    Stage->End();
    DefaultCloseButtonAction();
}

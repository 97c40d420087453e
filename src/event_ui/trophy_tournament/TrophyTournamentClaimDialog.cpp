/*
 * Shows the final standings and hands out the reward. Show draws a first result from the stored
 * rank; once the list is there, PrepareScrollableList makes the rank final, redraws if needed, and
 * claims at once where no reward is due. Otherwise the claim waits for a press, and it is stored
 * before the animation starts. The dialog hands itself to the stage and the reward as the
 * IClaimAnimation, and OnAnimationFinished closes it. _claimed is shared by both ways of claiming,
 * so that one success rules out the other.
 */
#include "event_ui/trophy_tournament/TrophyTournamentClaimDialog.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/effects/JapaneseSunShaderController.h"
#include "app/ui/touch/ActionButton.h"
#include "data/rewards/RewardDataUtils.h"
#include "events/EventNames.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/rewards/chests/RankedRewardChest.h"
#include "home/rewards/claim/ClaimStage.h"
#include "home/rewards/views/TrophyDefaultReward.h"

REGISTER_COMPONENT(TrophyTournamentClaimDialog);

using Service = TrophyTournamentEventService;

// Ranks 1 to 3 get a chest chosen by rank; the rewarded ranks after them share the default reward.
static constexpr int LastRankWithChest = 3;
static constexpr float RestScale = 2.656f, ChestRestHeight = -0.028f;  // a share of the screen's height
// Written as sixtieths: 35 gives about 0.583 and 25 about 0.417. The f suffix matters, since an
// integer division would give 0.
static constexpr float ChestHitTime = 35 / 60.0f, DefaultHitTime = 25 / 60.0f;

void TrophyTournamentClaimDialog::Describe(Description<TrophyTournamentClaimDialog>& d) {
    d.Base<TrophyTournamentScrollableDialog>();
    FIELDS(ClaimButton, ClaimButtonText, RankText, NoRewardText, RewardPlace, JapaneseSunController, Stage);
}

void TrophyTournamentClaimDialog::Initialize() {
    TrophyTournamentScrollableDialog::Initialize();
    // The stage's containers take over the place and scale of the header's placeholder, so a
    // reward created below them later starts out there.
    Stage->RewardContainer->SetPosition(RewardPlace->Position());
    Stage->RewardScaleContainer->SetLocalScale(RewardPlace->LocalScale());
    // Decided at the press and not here, because ShowResult can still add, replace or remove the
    // reward.
    ClaimButton->AssignAction([this] { _reward ? OnClaimButtonPressed() : OnCloseButtonPressed(); });
    // Locked until the list has arrived, so that a reward drawn from the stored rank cannot be
    // claimed before that rank is confirmed.
    ClaimButton->AssignLockCheck([this] { return !_isRankFinal || ButtonBase::DefaultCheckInputIsLocked(); });
}

void TrophyTournamentClaimDialog::Show(ShowOptions options) {
    TrophyTournamentScrollableDialog::Show(options);  // settles the sorting order that the reward takes
    Service::Instance().SetResultDialogShown();
    ShowResult(Service::Instance().GetRank());
}

/// The stored rank may be unknown or out of date. Only the one that comes with the list decides about the reward.
void TrophyTournamentClaimDialog::PrepareScrollableList() {
    TrophyTournamentScrollableDialog::PrepareScrollableList();
    Service& tournament = Service::Instance();
    // A list that is prepared again after the claim must neither redraw the result nor claim a
    // second time.
    if (_claimed) return;
    _isRankFinal = true;
    // An unchanged rank keeps the reward that is already on show. A player who is no longer joined
    // gets a redraw in any case, which takes the reward away.
    if (tournament.GetRank() != _rank || !tournament.IsJoined()) ShowResult(tournament.GetRank());
    // Without a row in the list there is nothing to wait for, and the tournament would block the later ones.
    const bool isUnlisted = _rank < 1 && !PinnedEntry();
    // No reward data is passed, as there is nothing to hand out. A rank below 1 with a pinned row
    // is not claimed here.
    if (_rank > Service::LastRewardedRank || isUnlisted) _claimed = tournament.ClaimCurrentTournament();
}

void TrophyTournamentClaimDialog::ShowResult(int rank) {
    _rank = rank;
    // Another device may have claimed it before this one has asked.
    const bool hasReward = Service::IsRewardedRank(rank) && Service::Instance().IsJoined();
    // Rank 2 reads "#2"; an unknown rank, below 1, leaves the text empty.
    RankText->SetText(rank >= 1 ? Format("#{0}", rank) : "");
    ClaimButtonText->SetText(hasReward ? "Claim" : "Continue");
    NoRewardText->SetActive(rank > Service::LastRewardedRank);
    // This can run once for the stored rank and again for the final one, so the earlier reward
    // goes before another is made.
    if (_reward) Destroy(_reward->Object());
    if (hasReward) PrepareReward();
}

void TrophyTournamentClaimDialog::PrepareReward() {
    SceneObject* const parent = Stage->RewardScaleContainer.Get();
    if (_rank <= LastRankWithChest) {
        RankedRewardChest* const chest = Instantiate(RankedRewardChest::GetRankedRewardChest(_rank), parent);
        chest->SetShadowActive(false);
        _reward = chest;
    } else {
        _reward = &CreateFromTemplate<TrophyDefaultReward>(TrophyDefaultReward::TemplatePath, parent);
    }
    // Kept in a field because the claim passes on this same list: what is stored is what the
    // reward was set up with.
    _rewardData = RewardDataUtils::GetTrophyTournamentRewards(_rank);
    _reward->StopAllParticles();
    _reward->Initialize(MakeRewardContainer(RewardType::Chest, _rewardData), *this);
}

void TrophyTournamentClaimDialog::OnCloseButtonPressed() {
    // Closing turns into claiming if the service insists on it, but only with a reward on show and
    // a final rank. The claim path closes the dialog itself, hence the return.
    if (_reward && _isRankFinal && Service::Instance().ShouldForceRewardClaim()) return OnClaimButtonPressed();
    DefaultCloseButtonAction();
    if (!Service::Instance().IsJoined()) Service::Instance().OnEventChanged();
}

void TrophyTournamentClaimDialog::OnClaimButtonPressed() {
    if (_claimed) return;
    // The service is asked only if the dialog may update its data. If either says no, _claimed
    // stays false and the dialog closes without the animation.
    _claimed = CanUpdateDialogData() && Service::Instance().ClaimCurrentTournament(_rewardData);
    if (!_claimed) return DefaultCloseButtonAction();
    _listReceived.End();
    PlayClaimAnimation();
    Service::Instance().OnEventChanged();
}

// ---- the show ----

void TrophyTournamentClaimDialog::PlayClaimAnimation() {
    SetInteractionsActive(false);
    // A chest rests at a share of the screen's height, y = -0.28 for a height of 10, and the
    // default reward at 0. The hit time differs in the same way.
    const bool isChest = _rank <= LastRankWithChest;
    Stage
        ->PlayResult(*_reward, *this,
                     {.eventName = EventNames::TrophyTournament,
                      .standings = RelativeContainer.Get(),
                      .restPosition = {0, isChest ? ChestRestHeight * CameraService::Instance().ScreenHeight : 0, 0},
                      .restScale = RestScale,
                      .hitTime = isChest ? ChestHitTime : DefaultHitTime})
        .InsertCallback(ClaimStage::StandingsFadeStart,
                        [this] { JapaneseSunController->FadeOut(ClaimStage::StandingsFadeDuration); });
}

Sorting TrophyTournamentClaimDialog::GetSortingOffset() const {
    return {SortingLayerUtils::DialogLayerId, GetSortingOrderDiff(DialogSortingOrder)};
}

void TrophyTournamentClaimDialog::PlayFadeOutText() { Stage->PlayFadeOutText(); }

void TrophyTournamentClaimDialog::PlayFadeOutAnimation() { Stage->FadeOutWithBackdrop(); }

// The claim was stored before the animation began, so only the stage and the dialog are left to
// end. The flag is ignored: either value closes the dialog.
void TrophyTournamentClaimDialog::OnAnimationFinished(bool) {
    Stage->End();
    DefaultCloseButtonAction();
}

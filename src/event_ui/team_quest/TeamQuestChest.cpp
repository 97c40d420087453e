/*
 * Derives a chest's state from the team's progress and the claimed bits, and shows it through a
 * glow, a button, a checkmark or the target number. `Initialize` builds the chest model, and
 * `UpdateView` then supplies the target on which the other methods rely. The state last shown is
 * kept, so that a later call can tell whether something has changed. The info button opens a
 * bubble that is created on first use and kept inside its dialog's width.
 */
#include "event_ui/team_quest/TeamQuestChest.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/touch/ActionButton.h"
#include "data/rewards/RewardDataUtils.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestProgressView.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "home/rewards/chests/RankedRewardChest.h"
#include "home/rewards/contents/RewardIcons.h"

REGISTER_COMPONENT(TeamQuestChest);
REGISTER_COMPONENT(TeamQuestChestInfoBubble);

using namespace TeamQuestUtils;

static constexpr const char* ContributeMessage = "You must complete a quest to get the team chest.";
static constexpr int BubbleRewardSortingOffset = 200;
static constexpr float BubbleHeight = 0.6f, FadeInDuration = 0.5f;
static constexpr float BubbleArea = 9.5f;  // as wide as the bar; on a tablet the figures stand beside it

void TeamQuestChest::Describe(Description<TeamQuestChest>& d) {
    FIELDS(ChestContainer, OpenButton, InfoButton, OpenButtonAnimator, TargetText, TargetPlate, Checkmark);
}

RankedRewardChest& TeamQuestChest::CreateRewardChest(int rank, SceneObject* parent) {
    const std::string metal = rank == 2 ? "Gold" : rank == 1 ? "Metal" : "Bronze";
    auto& chest = CreateFromTemplate<RankedRewardChest>("UI/TeamQuest/TeamQuestChest" + metal, parent);
    // The model starts without any running effect. `UpdateView` starts the glow later, and only
    // for a chest that is on offer.
    for (ParticleSystem* const particles : chest.Object()->GetComponentsBelow<ParticleSystem>())
        particles->Stop(StopMode::StopAndClear);
    return chest;
}

void TeamQuestChest::Initialize(TeamQuestInfoDialog& infoDialog, int rank) {
    _infoDialog = &infoDialog;
    _rank = rank;
    _rewardChest = &CreateRewardChest(rank, ChestContainer.Get());
    OpenButton->AssignAction([this] { OnOpenButton(); });
    InfoButton->AssignAction([this] { InfoButtonPressed(); });
    for (const auto& button : {OpenButton, InfoButton}) infoDialog.LockWhileAnimating(*button);
}

TeamQuestChest::ChestState TeamQuestChest::FindState() const {
    // The claim state holds one bit per rank: a value of 5, binary 101, means that ranks 0 and 2
    // are claimed. This is tested first, so a claimed chest stays claimed whatever the progress
    // is.
    if (Quest().ChestClaimState() >> _rank & 1) return ChestState::Claimed;
    if (Quest().CurrentTeamProgress() < _target) return ChestState::None;
    if (Quest().IsUserContributor()) return ChestState::Claimable;
    // A member who has not contributed is shown the button while the event runs, and nothing once
    // its time is over.
    return Quest().IsDurationFinished() ? ChestState::None : ChestState::ClaimableWhenContributor;
}

void TeamQuestChest::UpdateView(int target) {
    // Has to be stored before `FindState` runs, which compares the team's progress with it.
    _target = target;
    const ChestState old = std::exchange(_chestState, FindState());
    const bool isOffered = _chestState != ChestState::None && _chestState != ChestState::Claimed;
    OpenButton->Object()->SetActive(isOffered);
    Checkmark->SetActive(_chestState == ChestState::Claimed);
    TargetPlate->SetActive(_chestState == ChestState::None);
    TargetText->SetText(std::to_string(target));
    // Also when nothing has changed: every chest shines anew when the dialog returns from the opening of one.
    isOffered ? _rewardChest->GlowParticle->Play() : _rewardChest->GlowParticle->Stop(StopMode::StopAndClear);
    // Played on the change alone, so that refreshing a claimed chest does not start the state
    // again.
    if (_chestState != old && _chestState == ChestState::Claimed) _rewardChest->PlayState("chestOpenStatic");
}

void TeamQuestChest::TryPlayClaimableAnimation() {
    // Compares the state last shown with the present one. `UpdateView` must have run before,
    // because the initial target of 0 would count as reached. It also stores the new state, so a
    // repeated call stops here.
    if (_chestState != ChestState::None || FindState() == ChestState::None) return;
    UpdateView(_target);
    OpenButtonAnimator->PlayAt("Open", 0);
    _rewardChest->PlayState("teamChestOpenButtonTouch");
}

void TeamQuestChest::Hide() {
    ChestContainer->SetActive(false);
    OpenButton->Object()->SetActive(false);
}

void TeamQuestChest::FadeInOpened() {
    ChestContainer->SetActive(true);
    UpdateView(_target);
    // Completing the zero-length fade applies full transparency at once, which gives the next fade
    // its starting point.
    FadeBelowTo(ChestContainer, 0, 0).Kill(KillMode::Complete);
    FadeBelowTo(ChestContainer, 1, FadeInDuration);
}

void TeamQuestChest::OnOpenButton() {
    // The button is active in two states, so the other branch is a chest that still needs a
    // contribution from the player.
    if (_chestState == ChestState::Claimable)
        _infoDialog->ProgressView->OpenChests({_rank});
    else
        ShowMessage(ContributeMessage);
}

void TeamQuestChest::InfoButtonPressed() {
    if (!_infoBubble) {
        const RewardList rewards = RewardDataUtils::GetTeamQuestChestRewardData(_rank);
        // There are templates for four and for six rewards. With any other number no bubble is
        // created, and the next press tries again.
        if (rewards.size() != 4 && rewards.size() != 6)
            return LogManager::LogError(LogTag::TeamQuest, "Team quest chest info is not specified!");
        _infoBubble = &CreateFromTemplate<TeamQuestChestInfoBubble>(
            std::string("UI/TeamQuest/TeamQuestChestInfoBubble") + (rewards.size() == 6 ? "SixReward" : ""),
            _infoDialog->RelativeContainer.Get());
        _infoBubble->SetInfoBubbleView(rewards);
    }
    // The bubble is reused but its text is set on every press, since the progress may have moved.
    // With a target of 30 and a progress of 34 it says 0, not -4.
    _infoBubble->Initialize(Format("Next chest in {0}", std::max(0, _target - Quest().CurrentTeamProgress())));
    _infoBubble->ShowAt(InfoButton->Object()->Position().XY() + Vec2(0, BubbleHeight));
}

// ---- the bubble ----

void TeamQuestChestInfoBubble::Describe(Description<TeamQuestChestInfoBubble>& d) {
    d.Base<PartyInfoBubble>();
    FIELDS(Paper, PaperWidth, RewardTransforms);
}

void TeamQuestChestInfoBubble::SetInfoBubbleView(const RewardList& rewards) {
    ShowRewardIcons(rewards, RewardTransforms, BubbleRewardSortingOffset);
}

void TeamQuestChestInfoBubble::ShowAt(Vec2 tip) {
    // At a local scale of 1 the bubble's units match its parent's, so its own x and the paper's x
    // can be combined below.
    Object()->SetLocalScale(1);
    ShowAbove(tip.x, tip.y);
    const float width = std::min(CameraService::Instance().ScreenWidth / Object()->Scale().x, BubbleArea);
    const float room = (width - PaperWidth) / 2;
    const float x = Object()->LocalPosition().x;
    // The pointer stays at the tip while the paper is shifted back. With a width of 9.5 and a
    // paper of 6.5, `room` is 1.5; a bubble at x 3 moves its paper by -1.5, and the paper's right
    // edge ends at 4.75, half the width. The absolute values keep the bounds in order when the
    // paper is wider than the width, as `std::clamp` requires.
    Paper->SetLocalX(std::clamp(x, -std::abs(room), std::abs(room)) - x);
}

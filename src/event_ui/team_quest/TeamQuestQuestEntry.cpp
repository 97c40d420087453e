/*
 * Turns the service's slots for one kind of quest into a card and sends the player's choices back.
 * UpdateQuestEntry derives the status anew, and the face, bar, buttons, name and layout all follow
 * from that status and from whether the card is open. A button leads through Send to a command,
 * whose reply unlocks the buttons and either starts the join animation or asks for fresh state.
 * While an animation runs, refreshes are skipped, so the routine has the card to itself.
 */
#include "event_ui/team_quest/TeamQuestQuestEntry.h"

#include "app/dialog/DialogService.h"
#include "app/ui/text/TextFitHelper.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/ProgressBar.h"
#include "data/user/UserService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestSmallDialogs.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "events/team_quest/TeamQuestAnalyticsHelper.h"
#include "events/team_quest/TeamQuestCommands.h"

REGISTER_COMPONENT(TeamQuestQuestBackEntry);
REGISTER_COMPONENT(TeamQuestQuestEntry);

using namespace TeamQuestUtils;
using Entry = TeamQuestQuestEntry;
using SlotState = TeamQuestQuestState;

static int CountSlots(TeamQuestQuestType type, SlotState state) {
    return int(std::ranges::count(Quest().Quests(type), state, &TeamQuestQuestModel::QuestState));
}

void TeamQuestQuestBackEntry::Describe(Description<TeamQuestQuestBackEntry>& d) { FIELDS(Group, NameText); }

void Entry::Describe(Description<Entry>& d) {
    FIELDS(QuestEntryAnimator, QuestDetailButton, JoinButton, LeaveButton, SwitchButton, CloseButton);
    FIELDS(Face, FreeFace, HeldFace, DoneFace, TakenFace, Stack);
    FIELDS(QuestViewContainer, ButtonContainer, NameContainer, BackEntryContainer);
    FIELDS(RewardContainer, CoinSprite, KeyContainer, CheckmarkContainer, CompletedLabel);
    FIELDS(CoinText, NameText, QuestAvailabilityText, ProgressBar, JoinedParticle, KeyShineParticle);
    FIELDS(BackEntry, DoneBackEntry, BackEntryStep, BarY, HeldBarY, HeldBarScale, ButtonY, HeldButtonY);
    FIELDS(SmallLayout, SmallBarLayout, BigLayout, BigButtonLayout, BigBarLayout, BigDoneLayout);
}

void Entry::Initialize(const TeamQuestQuestData& quest, TeamQuestInfoDialog& infoDialog) {
    _quest = quest;
    _infoDialog = &infoDialog;
    // The card's place in the list is remembered here, so the caller has to position the card
    // before it calls Initialize.
    _listPosition = Object()->LocalPosition();
    // The kind must be a known one, since Create returns null for others; the quest view filters
    // them out before it makes a card.
    _questInternalView = TeamQuestQuestInternalView::Create(QuestType(), QuestViewContainer.Get());
    _questInternalView->UpdateText(QuestType(), quest.Target);
    CoinText->SetText(Format("+{0}", quest.Coin));

    QuestDetailButton->AssignAction([this] { OnDetailButton(); });
    infoDialog.LockWhileAnimating(*QuestDetailButton);
    JoinButton->AssignAction([this] { Send(SlotState::Reserved); });
    LeaveButton->AssignAction([this] { ConfirmAndSend(SlotState::Available); });
    SwitchButton->AssignAction([this] { ConfirmAndSend(SlotState::Reserved); });
    CloseButton->AssignAction([this] { CloseDetail(); });
    // These four work only on an open card with no command under way. The detail button is left
    // out because it is pressed while the card is small.
    for (const auto& button : {JoinButton, LeaveButton, SwitchButton, CloseButton})
        button->AssignLockCheck(
            [this] { return !_isBig || _isWaitingForReply || ButtonBase::DefaultCheckInputIsLocked(); });
}

// ---- the look ----

Entry::Status Entry::FindStatus() const {
    const auto& slots = Quest().Quests(QuestType());
    // The search runs from the back, so the player's last slot decides: with a done slot followed
    // by a reserved one, the quest counts as held, not as done.
    const auto own =
        std::ranges::find(slots.rbegin(), slots.rend(), UserService::Instance().UserId(), &TeamQuestQuestModel::UserId);
    if (own == slots.rend()) {
        // Without a slot of their own, the player can join or switch only if one is still
        // available; which of the two depends on whether any quest is active.
        if (CountSlots(QuestType(), SlotState::Available) == 0) return Status::NotAvailable;
        return Quest().ActiveQuestType() == TeamQuestQuestType::None ? Status::Join : Status::Switch;
    }
    if (own->QuestState == SlotState::Reserved) return Quest().CanClaimQuest() ? Status::Claimable : Status::Active;
    return own->QuestState == SlotState::Done ? Status::Done : Status::NotAvailable;
}

void Entry::UpdateQuestEntry() {
    if (_animation.IsRunning()) return;  // the dialog refreshes again when it has ended
    _status = FindStatus();
    // The views are drawn before the sync below, because a claimable quest's bar shows the
    // progress last seen. Syncing first would lose the old value that the claim animation starts
    // from.
    UpdateViews();
    if (_status == Status::Active || _status == Status::Claimable) Quest().SyncLastSeenProgress();
    // An open card does not claim; the claim comes with a refresh after it has closed.
    if (_status != Status::Claimable || _isBig) return;
    // Read before ClaimQuest changes the service's state, then handed to the animation as a plain
    // number.
    const int coins = Quest().CurrentRewardAmount();
    if (Quest().ClaimQuest()) PlayAnimation(PlayClaimAnimation(coins));
}

void Entry::UpdateViews(float seconds) {
    const bool isDone = _status == Status::Done, isHeld = _status == Status::Active || _status == Status::Claimable;
    const int slots = int(Quest().Quests(QuestType()).size());
    // True when every slot is done but the player's own status is not, in which case a label
    // replaces the reward.
    const bool isCompletedByOthers = !isDone && CountSlots(QuestType(), SlotState::Done) == slots;
    Face->SetSprite(isDone ? DoneFace : isHeld ? HeldFace : _status == Status::NotAvailable ? TakenFace : FreeFace);
    // The stack and the count belong to a card at rest in the list, so they are hidden while the
    // card is open and also during a timed move.
    Stack->SetActive(!_isBig && seconds == 0);
    CheckmarkContainer->SetActive(isDone || _isPaidOut);
    CompletedLabel->SetActive(isCompletedByOthers);
    RewardContainer->SetActive(!isDone && !_isPaidOut && !isCompletedByOthers);
    QuestAvailabilityText->SetEnabled(!_isBig && seconds == 0);
    // Done slots count as taken too: of 5 slots with 2 available, the text reads "3/5 taken".
    QuestAvailabilityText->SetText(
        Format("{0}/{1} taken", slots - CountSlots(QuestType(), SlotState::Available), slots));
    // Play is called only if the effect is not already running, so repeated refreshes do not
    // restart it.
    if (_status != Status::Active)
        JoinedParticle->Stop();
    else if (!JoinedParticle->IsPlaying())
        JoinedParticle->Play();

    UpdateProgressBar();
    UpdateButtons();
    UpdateNameView();
    _questInternalView->ShowDescription(_isBig && !isDone);
    _questInternalView->AdjustSizeAndPositions(CurrentLayout(), seconds);
}

void Entry::UpdateProgressBar() {
    const bool isOpenAndHeld = _isBig && _status != Status::Done;
    SceneObject* const bar = ProgressBar->Object();
    bar->SetActive(HasOwnSlot());
    bar->SetLocalY(isOpenAndHeld ? HeldBarY : BarY);
    bar->SetLocalScale(isOpenAndHeld ? HeldBarScale : 1);
    ProgressBar->Label->SetEnabled(isOpenAndHeld);
    // The service's progress belongs to whichever quest is active, so a done card uses its own
    // target instead.
    const int progress = _status == Status::Done        ? _quest.Target
                         : _status == Status::Claimable ? Quest().ActiveQuestLastSeenProgress()  // the claim fills it
                                                        : Quest().ActiveQuestProgress();
    // Progress beyond the target is cut off: 12 of 10 is shown as 10 of 10.
    ProgressBar->Set(std::min(progress, _quest.Target), _quest.Target);
}

void Entry::UpdateButtons() {
    ButtonContainer->SetLocalY(_status == Status::Active ? HeldButtonY : ButtonY);
    // At most one of these three shows at a time. A claimable or done card offers only the close
    // button.
    JoinButton->Object()->SetActive(_isBig && _status == Status::Join);
    SwitchButton->Object()->SetActive(_isBig && _status == Status::Switch);
    LeaveButton->Object()->SetActive(_isBig && _status == Status::Active);
    CloseButton->Object()->SetActive(_isBig);
}

void Entry::UpdateNameView() {
    const auto& slots = Quest().Quests(QuestType());
    std::string name;
    // Only an open card carries a name: the player's own if the quest is held or done, otherwise
    // that of the first slot's holder if all are taken. For the other statuses the name stays
    // empty and its container is hidden.
    if (_isBig && (_status == Status::Active || _status == Status::Done))
        name = GetTeamMemberNickname(UserService::Instance().UserId());
    else if (_isBig && _status == Status::NotAvailable && !slots.empty())
        name = GetTeamMemberNickname(slots.front().UserId);
    NameContainer->SetActive(!name.empty());
    if (!name.empty()) TextFitHelper::FitTextToWidth(*NameText, name);
}

const Entry::Layout& Entry::CurrentLayout() const {
    if (!_isBig) return HasOwnSlot() ? SmallBarLayout : SmallLayout;
    switch (_status) {
        case Status::NotAvailable: return BigLayout;
        case Status::Join:
        case Status::Switch: return BigButtonLayout;
        case Status::Done: return BigDoneLayout;
        // Covers the active and claimable statuses, both of which show the bar.
        default: return BigBarLayout;
    }
}

// ---- taking and leaving ----

void Entry::ConfirmAndSend(SlotState state) {
    if (!CheckConnection()) return;
    auto* const question = DialogService::Instance().CreateDialog<TeamQuestLeaveConfirmDialog>();
    if (!question) return;
    // The connection is tested again on the answer, since it may have been lost while the question
    // was open. WhileAlive ties both callbacks to this card's lifetime.
    const auto onYes = WhileAlive([this, state] {
        if (CheckConnection()) return Send(state);
        _infoDialog->SetUserFlowState();  // although the question stays open
    });
    question->Initialize(onYes, WhileAlive([this] { CloseDetail(); }));
    question->Show({.overlay = true});
}

void Entry::Send(SlotState state) {
    if (!CheckConnection()) return;
    // Set before the command is queued, so the card's buttons are locked until OnReplyCallback
    // clears it.
    _isWaitingForReply = true;
    // The reply can arrive after the card is gone, so the card is reached through a Ref that is
    // tested first. Logging and analytics do not need the card and run either way.
    const auto onReply = [self = Ref<Entry>(this)](TeamQuestCommandStatus status, TeamQuestOperationType operation,
                                                   const TeamQuestProgressData& before) {
        if (self) self->OnReplyCallback(status, operation);
        TeamQuestEventService::LogReplyStatus(status, operation);
        if (status == TeamQuestCommandStatus::Success)
            TeamQuestAnalyticsHelper::SendQuestOperationAnalytics(operation, before);
    };
    Quest().TryAddAfterSyncCommands(
        std::make_shared<SyncTeamQuestActiveQuestCommand>(Quest().CurrentEventId(), QuestType(), state, onReply));
}

void Entry::OnReplyCallback(TeamQuestCommandStatus status, TeamQuestOperationType operation) {
    _isWaitingForReply = false;
    // A refusal or a lost reply brings no team state, and the card's own is evidently out of date.
    if (status != TeamQuestCommandStatus::Success) return Quest().GetInfo({});
    // Leaving a quest also succeeds here, but has no join animation to play.
    if (operation == TeamQuestOperationType::Reserve || operation == TeamQuestOperationType::Switch)
        PlayAnimation(PlayJoinAnimation(operation));
}

void Entry::PlayAnimation(Routine routine) {
    _animation.Kill();
    // The old sequence is completed, not just stopped, so the parts it moved stand at their end
    // values when the new routine begins.
    _sequence.Kill(KillMode::Complete);
    // The handle is stored before Start, so code reached from the routine's first steps already
    // sees this animation in _animation.
    _animation = PrepareRoutine(std::move(routine), {.whileInactive = true});
    _animation.Start();
}

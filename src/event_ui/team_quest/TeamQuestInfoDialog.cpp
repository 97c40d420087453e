#include "event_ui/team_quest/TeamQuestInfoDialog.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/input/InputService.h"
#include "app/ui/text/TextFitHelper.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"
#include "backend/channel/TessarBackendService.h"
#include "event_ui/team_quest/TeamQuestContributorView.h"
#include "event_ui/team_quest/TeamQuestDialogService.h"
#include "event_ui/team_quest/TeamQuestProgressView.h"
#include "event_ui/team_quest/TeamQuestQuestView.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "events/team_quest/TeamQuestAnalyticsHelper.h"
#include "events/team_quest/TeamQuestCommands.h"
#include "home/teams/PlayerText.h"
#include "home/teams/SocialService.h"
#include "protocol/core/teamData.pb.h"
#include "tutorials/MainTutorialService.h"

REGISTER_COMPONENT(TeamQuestInfoDialog);

using namespace TeamQuestUtils;

static constexpr float DefaultBackgroundWidth = 14.3f, AuthoredHeight = 20.55f, Ratio9x16Rise = 0.5f;
static constexpr float MinimumHeight = 16;  // of the screen, in the template's units

void TeamQuestInfoDialog::Describe(Description<TeamQuestInfoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(InfoButton, ContributorButton, TeamNameText, TitleBanner, ProgressView, ContributorView, QuestView,
           LoadingAnimation);
}

void TeamQuestInfoDialog::Initialize(std::function<void()> onComplete) {
    _onComplete = std::move(onComplete);
    if (!Quest().IsTeamJoined() && Quest().IsDurationFinished()) {
        LogManager::LogError(LogTag::TeamQuest, "Tried to join team quest but event is already finished");
        _hasShownState = true;  // there is nothing to show
        return DefaultCloseButtonAction();
    }
    _eventLock = Quest().InfoDialogLockCounter.Hold();

    InfoButton->AssignAction([] { TeamQuestDialogService::ShowTutorialDialog(); });
    ContributorButton->AssignAction([this] {
        InputService::Instance().IgnoreRepetition();
        ShowContributors(!ContributorView->IsShown());
    });
    for (const auto& button : {InfoButton, ContributorButton, CloseButton}) LockWhileAnimating(*button);
    AdjustDialogSize();
    UpdateButtons();
    UpdateTeamName();
    LoadingAnimation->Show(true);
    ProgressView->Initialize(*this);
    ContributorView->Initialize(*this);
    QuestView->Initialize(*this);
    Listen(Quest().OnInfoMetaReceivedAction, [this] { OnInfoReceived(); });
    Listen(SocialService::Instance().OnTeamDataChanged, [this] { UpdateTeamName(); });

    if (!Quest().IsEventSeen()) TeamQuestAnalyticsHelper::SendTeamQuestEnter();
    Quest().SetEventAsSeen();
    RequestTeamState();
}

void TeamQuestInfoDialog::AdjustDialogSize() {
    const CameraService& camera = CameraService::Instance();
    const float scale =
        camera.ScreenWidth > DefaultBackgroundWidth ? camera.ScreenWidth / DefaultBackgroundWidth + 0.03f : 1;
    // Very wide screens would leave no room for the list.
    const float fitted = std::min(scale, camera.ScreenHeight / MinimumHeight);
    const float deltaHeight = camera.ScreenHeight - AuthoredHeight * fitted;
    RelativeContainer->SetLocalScale(fitted);
    RelativeContainer->SetLocalY(deltaHeight / 2 + (camera.Ratio == AspectRatio::Ratio9x16 ? Ratio9x16Rise : 0));
}

void TeamQuestInfoDialog::LockWhileAnimating(ActionButton& button) {
    button.AssignLockCheck([this] { return AnimationLock.IsLocked() || ButtonBase::DefaultCheckInputIsLocked(); });
}

// ---- the team's state ----

void TeamQuestInfoDialog::RequestTeamState() {
    const auto onFailure = [self = Ref<TeamQuestInfoDialog>(this),
                            eventId = Quest().CurrentEventId()](TeamQuestCommandStatus status) {
        TeamQuestEventService::LogReplyStatus(status);
        if (self) self->OnRequestFailed(status, eventId);
    };
    if (Quest().IsTeamJoined())
        Quest().GetInfo(onFailure);
    else
        TessarBackendService::Instance().Send(std::make_shared<JoinTeamQuestCommand>(onFailure));
}

/// An ended event that the server refuses to describe is over for good, or it would keep the player out of all later
/// ones. Without an answer, its chests may still be there.
void TeamQuestInfoDialog::OnRequestFailed(TeamQuestCommandStatus status, int64_t eventId) {
    using enum TeamQuestCommandStatus;
    const bool isOver = Quest().IsCurrentEvent(eventId) && Quest().IsDurationFinished();
    if (isOver && _firstInfoReceived) {
        _hasRequestFailed = true;  // the player may just be opening a chest that an earlier answer has shown
        return;
    }
    const bool isFinal = status != NoAnswer && status != Throttle && status != Retry;
    if (!isFinal || !isOver) return Abandon();
    // One error must not cost a chest that the home scene's own request has shown.
    if (status == Error && Quest().IsRewardClaimable()) {
        _hasRequestFailed = true;
        return OnInfoReceived();
    }
    Quest().SetResultFinal(true);
    _hasShownState = true;
    CloseWithDialogsAbove();
}

void TeamQuestInfoDialog::OnInfoReceived() {
    _isRefreshDeferred = AnimationLock.IsLocked();
    // The home scene's own request may be answered before the join, with a team that has no slots yet.
    if (_isRefreshDeferred || (!Quest().IsTeamJoined() && !Quest().IsDurationFinished())) return;
    const bool isFirst = !std::exchange(_firstInfoReceived, true);
    _hasShownState = true;
    LoadingAnimation->Show(false);
    if (isFirst && !ContributorView->IsShown()) ShowContributors(Quest().IsDurationFinished());
    ProgressView->UpdateState();
    ContributorView->UpdateState();
    QuestView->UpdateState();
    UpdateButtons();
    TryShowTutorial();
    Quest().TrySendResultEvt(Quest().CurrentEventId());
}

void TeamQuestInfoDialog::Update() {
    if (_isRefreshDeferred && !AnimationLock.IsLocked()) OnInfoReceived();
}

void TeamQuestInfoDialog::UpdateTeamName() {
    const auto team = SocialService::Instance().TeamData();
    TextFitHelper::FitTextToWidth(*TeamNameText,
                                  "Team: " + (team ? PlayerText::Name(team->teammetadata().name()) : ""));
}

void TeamQuestInfoDialog::UpdateButtons() {
    ContributorButton->Object()->SetActive(!Quest().IsDurationFinished());
    if (Quest().IsDurationFinished()) TeamNameText->Object()->SetLocalX(0);  // it has the line for itself
    // Closing would forfeit the chests, since the next event is waiting.
    const bool mustOpenChests = HasResult() && Quest().IsNewEventExist() && Quest().IsUserContributor() &&
                                !Quest().IsClaimedAllClaimableChests();
    CloseButton->Object()->SetActive(!mustOpenChests);
    CloseButton->Enabled = true;  // the dialog leaves it disabled if it was hidden during the pop-in
}

void TeamQuestInfoDialog::ShowContributors(bool show) {
    ContributorView->Show(show);
    QuestView->Show(!show && _firstInfoReceived);
    if (!show) LoadingAnimation->Show(!_firstInfoReceived);  // the contributors have their own reasons
}

void TeamQuestInfoDialog::TryShowTutorial() {
    using Tutorials = MainTutorialService;
    if (_triedShowTutorials || Quest().IsDurationFinished() || !Tutorials::ShouldShowTeamQuestQuestTutorial()) return;
    _triedShowTutorials = true;
    if (Quest().IsUserClaimedAnyQuestAndSetTutorialKeysIfNeeded()) return;
    if (Quest().IsThereAnyAvailableQuestForUser())
        TeamQuestDialogService::ShowTutorialDialog(WhileAlive([this] {
            if (Quest().IsDurationFinished() || !Quest().IsThereAnyAvailableQuestForUser()) return;
            ShowContributors(false);
            Tutorials::Instance().TryRegisterTeamQuestQuestTutorial();
        }));
    else if (Tutorials::GetTeamQuestLastShownTutorialEventId() != Quest().CurrentEventId())
        TeamQuestDialogService::ShowTutorialDialog();
}

// ---- the end ----

void TeamQuestInfoDialog::OnEventFinished() {
    MainTutorialService::Instance().InterruptTeamQuestQuestTutorial();
    Quest().CheckWaitingForClaimState();
    UpdateButtons();
    StartRoutine(ShowResult(), {.whileInactive = true});
}

bool TeamQuestInfoDialog::HasResult() const {
    return Quest().IsResultFinal() || (_hasRequestFailed && Quest().IsDurationFinished());
}

Routine TeamQuestInfoDialog::ShowResult() {
    co_await Until([this] { return _firstInfoReceived; });
    if (!HasResult()) RequestTeamState();  // mates may have reached a chest since that answer
    co_await Until([this] { return HasResult() && !QuestView->IsAnyDetailOpen() && !AnimationLock.IsLocked(); });
    ShowContributors(true);
    OnInfoReceived();
}

void TeamQuestInfoDialog::SetActiveState(bool state) {
    if (state && Object()->IsActive()) return SetUserFlowState();  // an overlay has closed
    DialogBase::SetActiveState(state);
}

void TeamQuestInfoDialog::Abandon() {
    _hasShownState = false;
    CloseWithDialogsAbove();
}

void TeamQuestInfoDialog::CloseWithDialogsAbove() {
    MainTutorialService::Instance().InterruptTeamQuestQuestTutorial();
    DialogService& dialogs = DialogService::Instance();
    while (dialogs.IsAnyActiveDialog() && dialogs.CurrentDialog() != this)
        dialogs.CloseCurrentDialog({.animate = false});
    Close({.animate = false});
}

void TeamQuestInfoDialog::OnCloseAnimationCompleted(bool changeUserFlowState) {
    DialogBase::OnCloseAnimationCompleted(changeUserFlowState);
    _eventLock.Release();
    if (DialogService::Instance().IsClosingAllDialogs()) return;  // the player has not seen it to its end
    if (!_hasShownState || (Quest().IsDurationFinished() && !Quest().IsResultFinal()))
        return LogManager::LogWarning(LogTag::TeamQuest,
                                      Format("Tried to perform close operations in tq with event id {0}, but due to "
                                             "network error, meta operations discarded!",
                                             Quest().CurrentEventId()));
    if (_onComplete) _onComplete();
    if (Quest().IsDurationFinished()) Quest().SetShownCompletedEvent(Quest().CurrentEventId());
}

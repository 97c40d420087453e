/*
 * What the tournament's queued main scene tasks do when their turn comes: join and fly the
 * trophies after a win, or open the claim, info or progress dialog. They ask the service again at
 * that moment, because its state can change while a task waits. OpenAs records an automatic action
 * before it opens a dialog, so that the statistics can tell it from a press.
 */
#include "event_ui/trophy_tournament/TrophyTournamentFlowTasks.h"

#include "analytics/UserFlowStatisticsService.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "event_ui/trophy_tournament/TrophyTournamentClaimDialog.h"
#include "event_ui/trophy_tournament/TrophyTournamentEventDisplay.h"
#include "event_ui/trophy_tournament/TrophyTournamentInfoDialog.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

static constexpr double DelayBeforeTrophies = 0.2;

static TrophyTournamentEventService& Tournament() { return TrophyTournamentEventService::Instance(); }

template <class Dialog> static void OpenAs(UserFlowAction action) {
    UserFlowStatisticsService::Instance().CurrentAction = action;
    OpenDialog<Dialog>();
}

bool TrophyTournamentProgressFlowTask::IsAvailablePreCheck() {
    // A join that is merely due is enough, since Run carries it out first.
    if (Tournament().IsJoined() || Tournament().IsJoinDue()) return true;
    LogManager::LogWarning(
        LogTag::TrophyTournament,
        "Trophy tournament event progress task was registered but event is not available, skipping task.");
    return false;
}

Routine TrophyTournamentProgressFlowTask::Run() {
    // The join happens in the animation's callback, so the task waits for the end before it checks
    // IsJoined below.
    if (Tournament().IsJoinDue()) {
        GiveLifeAnimation::GiveAndPlay(GiveLifeAnimation::Kind::TrophyTournament,
                                       [] { Tournament().SetTrophyTournamentJoined(); });
        co_await GiveLifeAnimation::WaitUntilEnded();
    }
    const Ref<TrophyTournamentEventDisplay> display =
        MainSceneUI::Instance().Panels->EventDisplayPanelLeft->FindDisplay<TrophyTournamentEventDisplay>();
    // Without a display there is nowhere to fly to, and after the end the trophies are not shown.
    if (!display || !Tournament().IsJoined() || Tournament().IsDurationFinished()) co_return;
    co_await Seconds(DelayBeforeTrophies);
    // Checked again because the display can destroy itself during the delay.
    if (display) co_await display->DoProgress(_progressCount);
}

bool TrophyTournamentShowClaimDialogFlowTask::IsAvailablePreCheck() {
    return Tournament().ShouldShowClaimDialog(Tournament().GetState());
}

void TrophyTournamentShowClaimDialogFlowTask::OpenEventDialog() {
    // The dialog that this task has waited for may have been the same one, opened by the player.
    if (IsAvailablePreCheck()) OpenAs<TrophyTournamentClaimDialog>(UserFlowAction::TrophyTournamentAutomaticClaimShow);
}

void TrophyTournamentShowInfoDialogFlowTask::OpenEventDialog() {
    if (Tournament().IsDurationFinished()) return;
    OpenAs<TrophyTournamentInfoDialog>(UserFlowAction::TrophyTournamentAutomaticInfoShow);
    // Marked only once the dialog has been opened; a tournament whose time is up returns above and
    // stays unmarked.
    Tournament().SetTrophyTournamentSeen();
}

void TrophyTournamentShowProgressDialogFlowTask::OpenEventDialog() {
    // Without a current tournament there are no standings, so the task ends with nothing opened.
    if (Tournament().CurrentMeta())
        OpenAs<TrophyTournamentProgressDialog>(UserFlowAction::TrophyTournamentAutomaticInfoShow);
}

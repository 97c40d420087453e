/*
 * Runs the tournament's button: the time or status text, the rank badge, the dialog that a press
 * opens, and the trophy flight after a won level. UpdateState runs at the start, on every event
 * change and every second, and destroys the display once the tournament is disabled; OnDestroy
 * then raises the event for the other listeners. DoProgress starts a clip and times its sounds,
 * while OnProgressAnimationHit refreshes the rank when a trophy lands.
 */
#include "event_ui/trophy_tournament/TrophyTournamentEventDisplay.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/platform/NetworkUtils.h"
#include "app/time/TimeUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "event_ui/trophy_tournament/TrophyTournamentClaimDialog.h"
#include "event_ui/trophy_tournament/TrophyTournamentInfoDialog.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(TrophyTournamentEventDisplay);

using Service = TrophyTournamentEventService;

// Added to the sorting orders for the flight and taken off again afterwards.
static constexpr int AboveNeighbours = 1000;
static constexpr double AudioWaitTime = 0.15, FlightTime = 0.85;

void TrophyTournamentEventDisplay::Describe(Description<TrophyTournamentEventDisplay>& d) {
    d.Base<EventDisplayBase>();
    FIELDS(DisplayButton, Animator, RankBadge, RankText);
    METHOD(OnProgressAnimationHit);
}

bool TrophyTournamentEventDisplay::ShouldBeShown() { return !Service::Instance().IsDisabled(); }

void TrophyTournamentEventDisplay::Initialize() {
    DisplayButton->AssignAction(UserFlowAction::TrophyTournamentDisplayButton, [this] { OnActionButtonClick(); });
    DisplayButton->AssignLockCheck(Panels::ButtonDefaultLockCheck);
    Listen(Service::Instance().OnCurrentEventChanged, [this] { UpdateState(); });
    // The remaining time and the end of the tournament come with time alone, without an event, so
    // the tick has to refresh them.
    Listen(TimeService::Instance().OnSecondPass, [this] { UpdateState(); });
    UpdateState();
}

void TrophyTournamentEventDisplay::OnDestroy() {
    // The panel closes the gap, unless the whole scene is going.
    if (!ScopeManager::IsApplicationQuit && MainSceneUI::Find()) Service::Instance().OnCurrentEventChanged.Raise();
}

bool TrophyTournamentEventDisplay::CheckRewardStatus() const { return Service::Instance().IsRewardClaimable(); }

void TrophyTournamentEventDisplay::UpdateState() {
    const Service& tournament = Service::Instance();
    // Returns at once, so that the views of a display on its way out are not updated.
    if (tournament.IsDisabled()) return Destroy();
    UpdateBackgroundAndTimerView();
    UpdateRankText();
    // While the tournament runs this is the remaining time. After that it is the claim text if a
    // reward can be claimed, and the finished text if not.
    CurrentEventDisplayBackgroundView->RemainingTimeText->SetText(
        !tournament.IsDurationFinished() ? TimeUtils::ToShortTimeFormat(tournament.RemainingTime())
        : CheckRewardStatus()            ? ClaimText
                                         : FinishedText);
}

void TrophyTournamentEventDisplay::UpdateRankText() {
    const int rank = Service::Instance().GetRank();
    // A rank below 1 is not known, so the badge stays off until there is a real one.
    RankBadge->SetActive(Service::Instance().IsJoined() && rank >= 1);
    RankText->SetText(std::to_string(rank));
}

void TrophyTournamentEventDisplay::OnActionButtonClick() {
    Service& tournament = Service::Instance();
    // The order of the branches decides. Lack of a connection or throttling comes first and opens
    // nothing but a message. Then an open tournament leads to the info dialog, a joined and
    // finished one to the claim dialog, and a joined one that still runs to the standings. In any
    // other state the press does nothing.
    if (!NetworkUtils::IsThereConnection() || tournament.IsThrottled()) {
        MainSceneUI::Instance().Panels->ShowNoConnectionMessage();
        UserFlowStatisticsService::Instance().SetCurrentState(UserFlowState::TrophyTournamentNoConnection);
    } else if (tournament.IsOpen()) {
        OpenDialog<TrophyTournamentInfoDialog>();
    } else if (tournament.IsJoined() && tournament.IsDurationFinished()) {
        OpenDialog<TrophyTournamentClaimDialog>();
    } else if (tournament.IsJoined()) {
        tournament.SetProgressCommand();  // so that the standings include the latest trophies
        OpenDialog<TrophyTournamentProgressDialog>();
    }
}

Routine TrophyTournamentEventDisplay::DoProgress(int progressAmount) {
    // A plate that is created meanwhile has not been raised, so only these are lowered again.
    std::vector<Ref<Sortable>> raised;
    // Inactive ones are included, so that a part switched on during the flight is above the
    // neighbours too.
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include)) {
        sortable->ShiftOrder(AboveNeighbours);
        raised.push_back(sortable);
    }
    // The amount picks the clip: the amounts for a first and a second try have their own, and any
    // other falls back to the general one.
    Animator->PlayAt(progressAmount == Service::FirstTryTrophyAmount    ? "FiveProgress"
                     : progressAmount == Service::SecondTryTrophyAmount ? "ThreeProgress"
                                                                        : "ProgressAnimation",
                     0);
    AudioService::Instance().Play(AudioTag::Main_Celebration_StarThrow);
    co_await Seconds(AudioWaitTime);
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Pop);
    co_await NextFrame();
    co_await Seconds(FlightTime);
    // A sortable may have been destroyed during the waits, so each is checked. Subtracting the
    // shift, instead of restoring a saved order, keeps changes made meanwhile: 5 becomes 1005, and
    // 1007 would go back to 7.
    for (const Ref<Sortable>& sortable : raised)
        if (sortable) sortable->ShiftOrder(-AboveNeighbours);
}

void TrophyTournamentEventDisplay::OnProgressAnimationHit() {
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    // Shows the rank as the trophy lands, without waiting for the next second's update.
    UpdateRankText();
}

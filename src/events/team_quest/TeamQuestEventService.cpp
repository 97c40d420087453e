/*
 * Chooses which team quest event is current and keeps its state. Schedules from the backend, team
 * changes, a change of user and completed result dialogs lead to ProcessEventData, which prefers
 * an event held by an open dialog, then an ended one with something to claim or show, and last the
 * scheduled one. The event and its progress record are set together, and the state follows from
 * them, the player's level and team, and the clock. Completing a result dialog marks the record
 * and runs the choice again, which is how the next event takes over.
 */
#include "events/team_quest/TeamQuestEventService.h"

#include "app/platform/NetworkUtils.h"
#include "app/scene/FocusService.h"
#include "app/scopes/ApplicationActionService.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "device/notifications/NotificationData.h"
#include "device/notifications/NotificationService.h"
#include "event_ui/team_quest/TeamQuestDialogService.h"
#include "event_ui/team_quest/TeamQuestFlowTasks.h"
#include "events/schedule/EventEntries.h"
#include "events/team_quest/TeamQuestAnalyticsHelper.h"
#include "events/team_quest/TeamQuestCommands.h"
#include "events/team_quest/TeamQuestProcessorService.h"
#include "home/teams/SocialService.h"
#include "protocol/LocalId.h"
#include "protocol/core/teamData.pb.h"
#include "tutorials/MainTutorialService.h"

using Meta = TeamQuestMetaEntity;

static constexpr const char* LastShownKey = "team_quest_last_show_completed_event_id";
static constexpr const char* ButtonTutorialKey = "tutorial_team_quest_button";

static TeamQuestEventDao& Schedule() { return TeamQuestEventDao::Instance(); }
static TeamQuestMetaDao& Records() { return TeamQuestMetaDao::Instance(); }
static bool IsUnlocked() { return InventoryService::Instance().CurrentLevel() >= TeamQuestEventService::MinLevel; }
// Only the latest id is kept: once the result of event 8 was shown, event 7 counts as not shown
// again.
static bool WasResultShown(int eventId) { return UserPropertiesDao::Instance().GetKey(LastShownKey, 0) == eventId; }
static void SetResultShown(int64_t id) { UserPropertiesDao::Instance().SetKey(LastShownKey, std::to_string(id)); }
static void Log(const std::string& line) { LogManager::LogInfo(LogTag::TeamQuest, line); }
static void LogError(const std::string& line) { LogManager::LogError(LogTag::TeamQuest, line); }

void TeamQuestEventService::Initialize() {
    SocialService& social = SocialService::Instance();
    _subscriptions.push_back(social.OnTeamDataChanged.Subscribe([this] { OnTeamDataChanged(); }));
    _subscriptions.push_back(social.OnTeamLeave.Subscribe([this](int) { OnTeamLeave(); }));
    // Claims that the server has not confirmed get another try whenever the app regains focus.
    _subscriptions.push_back(FocusService::Instance().OnFocusChanged.Subscribe([this](bool focus) {
        if (focus) TrySyncClaimStates();
    }));
    _subscriptions.push_back(ApplicationActionService::Instance().OnLevelWon.Subscribe([this](int levelType) {
        if (IsPlaying()) OnLevelWon.Raise(levelType);
    }));
    // Must come before ProcessEventData, which may already start a quest's processor.
    TeamQuestProcessorService::Instance().Initialize();
    ProcessEventData();
}

/// A device that doesn't know the team yet drops the first answer about its quests, and would count nothing until the
/// home scene opens again.
void TeamQuestEventService::OnTeamDataChanged() {
    // Only the step from unmet requirements to play asks the server, so later changes in the team
    // don't each cause a request.
    const ServiceState before = _state;
    ProcessEventData();
    if (before == ServiceState::RequirementsNotMet && IsPlaying())
        GetInfo([](TeamQuestCommandStatus status) { LogReplyStatus(status); });
}

void TeamQuestEventService::OnMainSceneInitialize() {
    if (IsPlaying() && IsDurationFinished()) {
        SetState(ServiceState::WaitingForClaim);
        TryShowEventDialogAutomatically(&TeamQuestEventService::SetShownCompletedEvent);
    }
    if (IsPlayingOrWaitingForClaim())
        GetInfo([](TeamQuestCommandStatus status) { LogReplyStatus(status); });
    else {
        ProcessEventData();
        TrySyncClaimStates();
    }
}

void TeamQuestEventService::OnUserChanged() {
    // A lock left over from the former user's dialog would keep the new user's event from being
    // replaced.
    InfoDialogLockCounter.Clear();
    _lastResultEventId = 0;
    // Drops the former user's event and record without saving them, and with them the team state.
    SetCurrent(nullptr, nullptr);
    TryCloseActiveInfoDialog();
    ProcessEventData();
}

void TeamQuestEventService::OnEntriesReceived(const Entries& entries) {
    HandOver(entries, *this, &TeamQuestEventService::OnEventListReceived);
}

void TeamQuestEventService::OnEventListReceived(const EventList<TeamQuestEventEntity>& events) {
    // Comes first, because the active entry below is read from the table and not from the received
    // list.
    Schedule().UpdateEntities(events);
    const EventRecord active = Schedule().GetActiveEntry();
    // The server still runs it, so its result was only shown because the device's clock was past the end for a while.
    if (active && WasResultShown(active->Id) && std::ranges::count(events, active->Id, &TeamQuestEventEntity::Id) > 0)
        UserPropertiesDao::Instance().UnsetKey(LastShownKey);
    // This also catches a running event whose data changed under the same id.
    // InitializeCurrentEvent then swaps in the new data and keeps the held quest's progress.
    if (_currentEvent && (!active || *active != *_currentEvent)) {
        LogManager::LogWarning(LogTag::TeamQuest,
                               "Current event data updated by data received from backend. Reinitializing Team Quest!");
        ProcessEventData();
    } else if (!_currentEvent && active) {
        Log("Event data received from backend. Initializing Team Quest!");
        ProcessEventData();
    }
    // Scheduled notifications may rest on old times, so they are dropped and set anew with each
    // list.
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::TeamQuest);
    NotificationService::Instance().SetTeamQuestNotifications();
}

void TeamQuestEventService::OnStartLevel() {
    if (IsPlaying()) OnLevelStart.Raise();
}

void TeamQuestEventService::AddLevelEndData(Json& json, bool) const {
    if (TeamQuestAnalyticsHelper::CanSendLevelStartEnd())
        json.Set("team_quest_card_data", TeamQuestAnalyticsHelper::GetJsonTeamQuestInnerCardData().Serialize());
}

// ---- which event is current ----

/// Returns the record's event if it has ended, otherwise null.
static std::shared_ptr<TeamQuestEventEntity> FindExpiredEvent(const std::shared_ptr<Meta>& meta) {
    if (!meta) return nullptr;
    // An event has ended from its finish second on, in step with IsDurationFinished: with a
    // FinishTime of 1000 it still runs at 999 and has ended at 1000.
    const auto event = Schedule().FindByPrimaryKey(meta->Id);
    if (!event)
        LogError(
            Format("Event entry for latest expired meta entry is null! Can not claim event. Event id: {0}", meta->Id));
    else if (TimeService::Instance().CurrentTimeInSeconds() < event->FinishTime)
        Log("There are no expired team quest events exist.");
    else
        return event;
    return nullptr;
}

// A step that returns true has settled the matter, and the later ones must not run. If event 7 has
// ended with a claimable record while event 8 runs, event 7 is chosen; event 8 has to wait for a
// later call that no longer finds anything to claim or show.
void TeamQuestEventService::ProcessEventData() {
    if (!TryKeepShownEvent() && !TryClaimLatestExpiredEvent() && !TryShowLatestExpiredJoinedEvent())
        InitializeCurrentEvent();
}

bool TeamQuestEventService::TryClaimLatestExpiredEvent() {
    const MetaRecord meta = Records().GetLatestClaimableEntry();
    const EventRecord event = FindExpiredEvent(meta);
    if (!event) return false;
    SetCurrent(event, meta);
    // IsNewEventExist compares with the current event, so SetCurrent has to come first. If another
    // event is waiting, completing the dialog closes this record even with chests unopened, to
    // make way. Otherwise the dialog is registered only until the result was shown, and the chests
    // stay claimable.
    if (IsNewEventExist())
        RegisterInfoDialog(&TeamQuestEventService::SetClaimableEventToFinished);
    else if (!WasResultShown(event->Id))
        RegisterInfoDialog(&TeamQuestEventService::SetShownCompletedEvent);
    WaitForClaim();
    return true;
}

bool TeamQuestEventService::TryShowLatestExpiredJoinedEvent() {
    const MetaRecord meta = Records().GetLatestJoinedEntry();
    const EventRecord event = FindExpiredEvent(meta);
    // Once the result was shown this returns false, which lets InitializeCurrentEvent reach the
    // running event.
    if (!event || WasResultShown(event->Id)) return false;
    SetCurrent(event, meta);
    // The answer may show chests that the team reached while the player was away; closing must not forfeit those.
    TryShowEventDialogAutomatically(&TeamQuestEventService::SetShownCompletedEvent);
    WaitForClaim();
    return true;
}

void TeamQuestEventService::WaitForClaim() {
    Log(Format("Expired Team Quest event exist, will try to claim rewards. Event data: {0}",
               _currentEvent->ToString()));
    // Set directly, because UpdateStateFromMeta would give RequirementsNotMet to a player who has
    // no team now, and NotAvailable below the minimum level.
    SetState(ServiceState::WaitingForClaim);
    OnCurrentEventChanged.Raise();
}

void TeamQuestEventService::InitializeCurrentEvent() {
    const EventRecord active = Schedule().GetActiveEntry();
    // The backend may change a running event, and the device's clock may only be past the end for a while. Neither must
    // cost the held quest's progress.
    if (_currentEvent && (!active || !IsCurrentEvent(active->Id))) {
        Log("Current event data updated, resetting event service");
        SetCurrent(nullptr, nullptr);
    }
    if (!active) {
        SetState(ServiceState::NotAvailable);
        return OnCurrentEventChanged.Raise();
    }

    if (const MetaRecord meta = Records().FindByPrimaryKey(active->Id)) {
        SetCurrent(active, meta);
        UpdateStateFromMeta();
        OnCurrentEventChanged.Raise();
    } else {
        // On first sight of an event an empty record is stored at once, so the next call takes the
        // branch above and doesn't ask again. The state is not settled here but when the server's
        // reply arrives.
        SetCurrent(active, std::make_shared<Meta>(active->Id, UserService::Instance().TeamId()));
        Records().InsertEntity(_currentMeta);
        TessarBackendService::Instance().Send(std::make_shared<GetTeamQuestInfoCommand>(active->Id));
    }
    TeamQuestProcessorService::Instance().TryStartCurrentProcessor();
    // A game that is closed after the win loses the task that leads to the claim.
    const bool isNew = !IsEventSeen() && UserPropertiesDao::Instance().HasKey(ButtonTutorialKey);
    // An unseen event opens its dialog by itself only once the button tutorial's key exists. A
    // reached target with unpaid coins opens it regardless.
    if (IsPlaying() && (isNew || CanClaimQuest())) TryShowEventDialogAutomatically();
}

void TeamQuestEventService::SetCurrent(EventRecord event, MetaRecord meta) {
    // The team state belongs to one event id. It survives when the same event is set again with
    // new data, and is cleared for another event or none. The check needs the old event, so it
    // must come before the assignment.
    if (!event || !IsCurrentEvent(event->Id)) {
        _team = {};
        _isResultFinal = false;
    }
    _currentEvent = std::move(event);
    _currentMeta = std::move(meta);
    // Only clearing settles the state. A caller that sets an event has to see to its state
    // afterwards.
    if (!_currentEvent) SetState(ServiceState::NotAvailable);
}

void TeamQuestEventService::Reset() {
    // Needs the current record, so it must run before that is dropped.
    ResetProgress();
    SetCurrent(nullptr, nullptr);
}

// ---- state ----

void TeamQuestEventService::SetState(ServiceState state) {
    // The new state is stored before the event is raised, so listeners read the new one. Setting
    // the same state again is only logged.
    const ServiceState old = std::exchange(_state, state);
    Log(Format("Service state updated: {0} -> {1}", EnumName(old), EnumName(state)));
    if (state != old) OnEventStateChanged.Raise();
}

// The first obstacle decides. At level 26 the result is NotAvailable, whatever the team. At level
// 27 a team of 9 that has not joined gives RequirementsNotMet, and a team of 10 gives Playing
// while time remains.
void TeamQuestEventService::UpdateStateFromMeta() {
    if (!_currentEvent || !IsUnlocked() || _currentMeta->MetaState == Meta::StateRestrained)
        SetState(ServiceState::NotAvailable);
    else if (UserService::Instance().TeamId() <= 0 || !IsTeamEligibleForEvent())
        SetState(ServiceState::RequirementsNotMet);
    else
        SetState(IsDurationFinished() ? ServiceState::WaitingForClaim : ServiceState::Playing);
}

void TeamQuestEventService::CheckWaitingForClaimState() {
    if (IsPlaying() && IsDurationFinished()) SetState(ServiceState::WaitingForClaim);
    // If the line above has just ended the play, this returns. Going on means that the clock has
    // moved back before the end, so the state is worked out anew and the quest's processor started
    // again.
    if (_state != ServiceState::WaitingForClaim || IsDurationFinished()) return;
    UpdateStateFromMeta();
    TeamQuestProcessorService::Instance().TryStartCurrentProcessor();
}

int64_t TeamQuestEventService::RemainingTime() const {
    return _currentEvent ? _currentEvent->FinishTime - TimeService::Instance().CurrentTimeInSeconds() : 0;
}

// The result points into the current event and must not be kept across a change of event.
// TeamQuestModels returns a copy instead.
const TeamQuestEventData* TeamQuestEventService::ActiveEventData() const {
    return IsPlayingOrWaitingForClaim() ? &*_currentEvent->EventData : nullptr;
}

std::vector<TeamQuestQuestData> TeamQuestEventService::TeamQuestModels() const {
    const TeamQuestEventData* const data = ActiveEventData();
    return data ? data->TeamQuestModels : std::vector<TeamQuestQuestData>();
}

bool TeamQuestEventService::IsTeamEligibleForEvent() const {
    // Without team data a team that has not joined is not eligible yet; OnTeamDataChanged looks
    // again when the data arrives.
    const auto team = SocialService::Instance().TeamData();
    return IsTeamJoined() || (team && team->teammembers_size() >= MinTeamMemberRequirement);
}

bool TeamQuestEventService::IsNewEventExist() const {
    const EventRecord active = Schedule().GetActiveEntry();
    return active && active->Id != CurrentEventId();
}

std::shared_ptr<TeamQuestEventEntity> TeamQuestEventService::GetUpcomingEntry() const {
    return Schedule().GetUpcomingEntry();
}

void TeamQuestEventService::SetEventAsSeen() {
    if (!_currentEvent) return LogError("Set event as seen but current event is null!");
    // IsEventSeen reads the current event and not the table, so both are marked.
    _currentEvent->SeenState = IndicatorState::Seen;
    // The table's row may be newer than the event that an open dialog keeps current.
    const EventRecord stored = Schedule().FindByPrimaryKey(_currentEvent->Id);
    stored->SeenState = IndicatorState::Seen;
    Schedule().UpdateEntity(stored);
}

void TeamQuestEventService::SaveMeta() { Records().UpdateEntity(_currentMeta); }

// ---- leaving an event ----

void TeamQuestEventService::OnTeamLeave() {
    if (!_currentMeta) return;
    // Opened chests shut the player out of the rest of the event, so that nobody collects chests
    // again with another team. A claim state of 1, the first chest alone, is enough; with 0 the
    // player may start afresh.
    const bool isRestrained =
        _currentMeta->TeamChestClaimState != 0 || _currentMeta->MetaState == Meta::StateRestrained;
    // The new record drops the progress and claims made with the old team, and replaces the stored
    // row under the same event id.
    _currentMeta = std::make_shared<Meta>(_currentEvent->Id, UserService::Instance().TeamId());
    if (isRestrained) _currentMeta->MetaState = Meta::StateRestrained;
    Records().InsertOrUpdateEntity(_currentMeta);
    // Cleared by hand, since the event stays the same and SetCurrent is not called.
    _team = {};
    UpdateStateFromMeta();
    OnCurrentEventChanged.Raise();
}

void TeamQuestEventService::SetStateRestrained() {
    if (!_currentMeta) return;
    // The mark has to be set before Reset, which saves the record and lets go of it.
    // ProcessEventData can then find the stored mark and keep the event NotAvailable. With no
    // current record, an open dialog no longer holds the event either.
    _currentMeta->MetaState = Meta::StateRestrained;
    Reset();  // saves the record
    ProcessEventData();
}

TeamQuestEventService::MetaRecord TeamQuestEventService::FindMeta(int64_t eventId) const {
    // The current event's record is changed in memory, not in a second copy from the table, which
    // a later SaveMeta would overwrite.
    return IsCurrentEvent(eventId) ? _currentMeta : Records().FindByPrimaryKey(Protocol::LocalId(eventId));
}

void TeamQuestEventService::SetShownCompletedEvent(int64_t initialEventId) {
    const MetaRecord meta = FindMeta(initialEventId);
    if (meta && initialEventId > 0) {
        SetResultShown(initialEventId);
        // Only a record in the joined state is closed. One with chests to claim keeps its state,
        // so those can still be opened.
        if (meta->MetaState == Meta::StateJoined) {
            meta->MetaState = Meta::StateClaimed;
            Records().UpdateEntity(meta);
        }
    } else {
        LogError(Format("Tried to set shown completed but Event Id:{0} and meta is {1}", initialEventId,
                        meta ? "True" : "False"));
    }
    ProcessEventData();
}

void TeamQuestEventService::SetClaimableEventToFinished(int64_t initialEventId) {
    if (const MetaRecord meta = FindMeta(initialEventId)) {
        SetResultShown(initialEventId);
        // Closes the record whatever its state, unlike SetShownCompletedEvent, so that the waiting
        // event can become current.
        meta->MetaState = Meta::StateClaimed;
        Records().UpdateEntity(meta);
    }
    ProcessEventData();
}

// ---- dialogs and tutorials ----

void TeamQuestEventService::RegisterInfoDialog(OnResultShown onCompleted) {
    std::function<void(int64_t)> callback;
    // A null member pointer must leave the callback empty. Binding it would give a callback that
    // looks set but can't be called.
    if (onCompleted) callback = std::bind_front(onCompleted, this);
    std::make_shared<TeamQuestShowInfoDialogFlowTask>(CurrentEventId(), std::move(callback))->TryRegister();
}

// These conditions don't cover TryClaimLatestExpiredEvent, which calls RegisterInfoDialog
// directly, so its dialog is registered even without a connection.
void TeamQuestEventService::TryShowEventDialogAutomatically(OnResultShown onCompleted) {
    if (NetworkUtils::IsThereConnection() && IsUnlocked() && _currentEvent && !WasResultShown(_currentEvent->Id) &&
        !TeamQuestDialogService::IsQuestDialogOnTop())
        RegisterInfoDialog(onCompleted);
}

void TeamQuestEventService::TryCloseActiveInfoDialog() { TeamQuestDialogService::CloseInfoDialog(); }

void TeamQuestEventService::TryTriggerEventDisplayTutorial() {
    MainTutorialService::Instance().TryRegisterTeamQuestButtonTutorial();
}

bool TeamQuestEventService::IsTeamQuestButtonTutorialAvailable() {
    // The tutorial needs something to point at: a quest that the player can take, or a team that
    // has yet to join.
    return !IsUserClaimedAnyQuestAndSetTutorialKeysIfNeeded() && (IsThereAnyAvailableQuestForUser() || !IsTeamJoined());
}

bool TeamQuestEventService::IsUserClaimedAnyQuestAndSetTutorialKeysIfNeeded() {
    // The question has a side effect: a positive answer also marks both tutorials as shown.
    if (!HasUserReservedOrClaimedAnyQuest()) return false;
    MainTutorialService::SetTeamQuestButtonTutorialShown();
    MainTutorialService::SetTeamQuestQuestTutorialShown();
    return true;
}

/*
 * Runs a win streak that decides which items a level starts with. `OnLevelStart` moves the stored
 * state into a cached field and stores -1. A win then writes the cached value plus one,
 * `RestoreState` writes it back unchanged, and without either the -1 stays. Received entries go
 * into the dao first and the current event is read back from there. The info dialog waits as a
 * flow task, and its conditions are checked again when it is about to open.
 */
#include "events/directors_favor/DirectorsFavorEventService.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/resources/CreateFromTemplate.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/notifications/NotificationData.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/Json.h"
#include "event_ui/directors_favor/DirectorsFavorEventDisplay.h"
#include "event_ui/directors_favor/DirectorsFavorInfoDialog.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/schedule/EventEntries.h"
#include "items/ItemType.h"
#include "level/strategies/LevelStrategyService.h"

using Dao = DirectorsFavorEventDao;

// The streak state is the index, so 0 gives one item and 2 gives four. State -1 has no row and
// must be ruled out before a lookup.
static const std::vector<int> RewardsByState[] = {
    {ItemType::RocketItem},
    {ItemType::RocketItem, ItemType::BombItem},
    {ItemType::RocketItem, ItemType::BombItem, ItemType::MagnetItem, ItemType::PlaneMachineItem}};
static constexpr int HighestState = int(std::size(RewardsByState)) - 1;
static constexpr float DelayAfterDuelDisplay = 0.075f, StateUpdateDelay = 0.55f;

static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }
static bool DoesLevelCount() { return LevelStrategyService::Instance().IsDirectorFavorAvailable(); }

// ---- which event runs ----

void DirectorsFavorEventService::OnMainSceneInitialize() {
    ReadCurrentEvent();
    TryShowEventDialogAutomatically();
}

void DirectorsFavorEventService::OnEntriesReceived(const Entries& entries) {
    HandOver(entries, *this, &DirectorsFavorEventService::OnInfoSuccess);
}

void DirectorsFavorEventService::OnInfoSuccess(const EventList<DirectorsFavorEventEntity>& events) {
    // Stored first, because `ReadCurrentEvent` takes the running event from the dao.
    Dao::Instance().UpdateEntities(events);
    ReadCurrentEvent();
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::DirectorsFavor);
    NotificationService::Instance().SetDirectorsFavorNotifications();
    TryShowEventDialogAutomatically();
}

void DirectorsFavorEventService::ReadCurrentEvent() {
    // A refresh that finds the same event id leaves the cached streak alone, so a schedule that
    // arrives during a level does not cost the player the streak.
    const auto previous = std::exchange(_currentEvent, Dao::Instance().GetActiveEntry());
    // A streak does not carry over into the next event, even if that one arrives in the middle of a level.
    if (!previous || !_currentEvent || previous->Id != _currentEvent->Id) CleanCachedState();
}

bool DirectorsFavorEventService::IsEventAvailable() const {
    // Both ends are exclusive: in the second of `FinishTime` the remaining time is 0 and the event
    // is already over.
    return _currentEvent && InventoryService::Instance().CurrentLevel() >= MinLevel &&
           Now() > _currentEvent->StartTime && Now() < _currentEvent->FinishTime;
}

int64_t DirectorsFavorEventService::RemainingTime() const {
    return _currentEvent ? _currentEvent->FinishTime - Now() : 0;
}

EventList<DirectorsFavorEventEntity> DirectorsFavorEventService::GetUpcomingDirectorsFavorEvents() const {
    return Dao::Instance().GetUpcomingEntries();
}

// ---- the streak ----

int DirectorsFavorEventService::State() const {
    return _currentEvent ? Dao::Instance().GetEventState(_currentEvent->Id) : InitialState;
}

// Needs a current event, so callers check `IsEventAvailable` first. A win at state 2 asks for 3
// and stores 2 again.
void DirectorsFavorEventService::SetState(int state) {
    Dao::Instance().SetEventState(_currentEvent->Id, std::min(state, HighestState));
}

void DirectorsFavorEventService::OnLevelStart() {
    // Cleared before the checks, so that a level that does not count cannot use the streak cached
    // for an earlier one.
    CleanCachedState();
    if (!DoesLevelCount() || !IsEventAvailable()) return;
    // Has to be read before the next line overwrites it. The clamp keeps the value usable as an
    // index into the rewards, with -1 for no streak.
    _cachedStateBeforeLevelStart = std::clamp(State(), InitialState, HighestState);
    SetState(InitialState);
}

std::vector<int> DirectorsFavorEventService::GetRewards() const {
    if (!IsEventAvailable() || _cachedStateBeforeLevelStart < 0) return {};
    return RewardsByState[_cachedStateBeforeLevelStart];
}

bool DirectorsFavorEventService::ShouldShowEventWarning() const {
    return IsEventAvailable() && DoesLevelCount() && _cachedStateBeforeLevelStart >= 0;
}

void DirectorsFavorEventService::IncreaseState() {
    if (IsEventAvailable()) SetState(_cachedStateBeforeLevelStart + 1);
}

void DirectorsFavorEventService::OnWin() {
    // In a level that does not count the cached state is -1, and a win would store 0 over the real
    // streak.
    if (DoesLevelCount()) IncreaseState();
}

void DirectorsFavorEventService::RestoreState() {
    // A cached -1 may come from a level that did not count, where the stored streak was never
    // touched. Writing it back would erase that streak.
    if (IsEventAvailable() && _cachedStateBeforeLevelStart != InitialState) SetState(_cachedStateBeforeLevelStart);
}

void DirectorsFavorEventService::AddLevelEndData(Json& json, bool) const {
    // Reports the streak that the level began with, shifted by one to run from 0 to 3, whatever
    // has been stored since.
    if (IsEventAvailable() && DoesLevelCount()) json.Set("directors_favor", _cachedStateBeforeLevelStart + 1);
}

// ---- showing it ----

void DirectorsFavorEventService::OnLevelWinDialogAnimation() {
    if (!IsEventAvailable() || !DoesLevelCount()) return;
    auto& display = CreateFromTemplate<DirectorsFavorEventDisplay>(DirectorsFavorEventDisplay::TemplatePath,
                                                                   ScopeManager::LevelSessionScope()->ScopeObject());
    display.Initialize();
    display.PlayInWithStateUpdateSequence(
        LightningDuelEventService::Instance().IsInPlayingState() ? DelayAfterDuelDisplay : 0, StateUpdateDelay);
}

bool DirectorsFavorEventService::ShouldShowEventDialogAutomatically() const {
    if (!IsEventAvailable() || LevelDataService::IsReachedLastLevel()) return false;
    // The count spans all favor events while the seen state belongs to one, so the dialog opens by
    // itself once per event and at most twice in total.
    return UserPropertiesDao::Instance().DirectorsFavorDialogShownCount() < MaximumDialogShownCount &&
           Dao::Instance().FindByPrimaryKey(_currentEvent->Id)->SeenState == IndicatorState::Indicate;
}

void DirectorsFavorEventService::TryShowEventDialogAutomatically() {
    if (ShouldShowEventDialogAutomatically()) std::make_shared<DirectorsFavorShowInfoDialogFlowTask>()->RegisterOnce();
}

void DirectorsFavorEventService::ShowEventDialogFromFlow() {
    if (!ShouldShowEventDialogAutomatically()) return;  // it has ended while the task waited
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::DirectorsFavorAutomaticInfoShow;
    OpenDialog<DirectorsFavorInfoDialog>();
    Dao::Instance().SetEventAsSeen(_currentEvent->Id);
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    properties.SetDirectorsFavorDialogShownCount(properties.DirectorsFavorDialogShownCount() + 1);
}

#include "events/trophy_tournament/TrophyTournamentEventService.h"

#include "analytics/InventoryChangedData.h"
#include "app/flow/FlowTaskService.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "device/notifications/NotificationData.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/Numbers.h"
#include "event_ui/trophy_tournament/TrophyTournamentFlowTasks.h"
#include "event_ui/trophy_tournament/TrophyTournamentIngameAwardIndicator.h"
#include "events/schedule/EventEntries.h"
#include "events/trophy_tournament/TrophyTournamentAnalyticsHelper.h"
#include "events/trophy_tournament/TrophyTournamentCommands.h"

static constexpr const char* ResultShownKey = "last_trophy_tournament_result_shown_event_id";
/// The tournament whose first win is stored, until the home scene has joined it and given the gift.
static constexpr const char* JoinDueKey = "trophy_tournament_join_due_event_id";
static constexpr int SyncAccepted = 1, SyncAcceptedShowRanking = 2;

static TrophyTournamentEventDao& Schedule() { return TrophyTournamentEventDao::Instance(); }
static TrophyTournamentMetaDao& Records() { return TrophyTournamentMetaDao::Instance(); }
static bool IsUnlocked() {
    return InventoryService::Instance().CurrentLevel() >= TrophyTournamentEventService::MinLevel;
}
static bool HasNickname() { return UserService::Instance().HasNickname(); }
static void Log(const std::string& line) { LogManager::LogInfo(LogTag::TrophyTournament, line); }

void TrophyTournamentEventService::Initialize() {
    GetLastJoinedEvent();
    _lastShownResultDialogEventId = UserPropertiesDao::Instance().GetKey(ResultShownKey, 0);
}

void TrophyTournamentEventService::OnMainSceneInitialize() {
    ResumeInterruptedJoin();
    TryShowEventDialogAutomatically();
}

/// The join waits for a nickname. A game that is closed between the first win and the home scene loses its task, too.
void TrophyTournamentEventService::ResumeInterruptedJoin() {
    if (IsDisabled() || IsDurationFinished() || !IsJoinDue()) return;
    const auto task = std::make_shared<TrophyTournamentProgressFlowTask>(_currentMeta->Progress);
    if (!FlowTaskService::Instance().Contains(FlowTaskLaneType::MainScene, *task, {.active = true, .upcoming = true}))
        task->Register({.checkAlreadyCompleted = true});
}

void TrophyTournamentEventService::TryShowEventDialogAutomatically() {
    if (ShouldShowEventDialogAutomatically())
        std::make_shared<TrophyTournamentShowInfoDialogFlowTask>()->RegisterOnce();
}

void TrophyTournamentEventService::OnUserChanged() {
    _isUpcomingEventExist = false;
    _openedStandingsEventId = 0;
    Initialize();
    OnCurrentEventChanged.Raise();
}

void TrophyTournamentEventService::GetLastJoinedEvent() {
    _currentMeta = Records().GetLastJoinedEntry();
    _currentEvent = _currentMeta ? Schedule().FindByPrimaryKey(_currentMeta->Id) : nullptr;
    if (_currentEvent) return;
    _currentEvent = Schedule().GetActiveEntry();
    _currentMeta = _currentEvent ? Records().FindByPrimaryKey(_currentEvent->Id) : nullptr;
}

void TrophyTournamentEventService::OnEventChanged() {
    GetLastJoinedEvent();
    if (_currentEvent) {
        Log(Format("Trophy tournament event changed: Event Id{0}", _currentEvent->Id));
        TessarBackendService::Instance().Send(std::make_shared<GetTrophyTournamentInfoCommand>(
            _currentEvent->Id, _currentMeta ? _currentMeta->GroupId : 0, false));
    }
    OnCurrentEventChanged.Raise();
}

void TrophyTournamentEventService::UpdateNotifications() {
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::VovidoZar);
    NotificationService::Instance().SetTrophyTournamentNotifications();
}

// ---- state ----

TrophyTournamentEventService::State TrophyTournamentEventService::GetState() const {
    if (!_currentEvent || !_currentMeta || !IsUnlocked()) return State::None;
    if (_currentMeta->State == State::Open && RemainingTime() <= MinRemainingTime) return State::None;
    return _currentMeta->State;
}

bool TrophyTournamentEventService::IsDisabled() const {
    const State state = GetState();
    return state == State::None || state == State::Error || state == State::Claimed;
}

bool TrophyTournamentEventService::IsJoinDue() const {
    return HasNickname() && _currentMeta && _currentMeta->State != State::Claimed &&
           UserPropertiesDao::Instance().GetKey(JoinDueKey, -1) == _currentMeta->Id;
}

int64_t TrophyTournamentEventService::RemainingTime() const {
    return _currentEvent ? _currentEvent->EndTime - TimeService::Instance().CurrentTimeInSeconds() : 0;
}

bool TrophyTournamentEventService::ShouldForceRewardClaim() const {
    const auto running = Schedule().GetActiveEntry();
    return running && _currentEvent && running->Id != _currentEvent->Id;
}

const TrophyTournamentEventService::Participants* TrophyTournamentEventService::TournamentParticipants() const {
    return _currentMeta ? _currentMeta->GetParticipantsOrdered() : nullptr;
}

EventList<TrophyTournamentEventEntity> TrophyTournamentEventService::GetUpcomingTrophyTournament() const {
    return Schedule().GetUpcomingEntries();
}

// ---- levels ----

void TrophyTournamentEventService::OnLevelStart() {
    if (!_currentMeta) return;
    ++_currentMeta->TryCount;
    Records().InsertOrUpdateEntity(_currentMeta);
}

int TrophyTournamentEventService::GetProgressAmount(int tryCount) {
    return tryCount == 1 ? FirstTryTrophyAmount : tryCount == 2 ? SecondTryTrophyAmount : ThirdTryTrophyAmount;
}

void TrophyTournamentEventService::TryPlayTrophyTournamentIngameAwardIndicator() {
    if (!IsDisabled() && !IsDurationFinished() && TryCount() <= 2)
        TrophyTournamentIngameAwardIndicator::Play(TryCount());
}

void TrophyTournamentEventService::TryIncreaseProgress() {
    if (!_currentEvent && _isUpcomingEventExist) TryStartUpcomingEvent();
    if (!_currentMeta) return;
    // The next level starts with its first try, also after a win that doesn't count, such as that of the level before
    // the tournament opens to the player.
    const int trophies = GetProgressAmount(std::exchange(_currentMeta->TryCount, 0));
    const State state = GetState();
    if (state != State::Open && state != State::Joined) return Records().UpdateEntity(_currentMeta);
    _currentMeta->Progress = ClampToInt(int64_t(_currentMeta->Progress) + trophies);
    _currentMeta->Sync = SyncState::NeedSync;
    Records().UpdateEntity(_currentMeta);
    if (state == State::Open) UserPropertiesDao::Instance().SetKey(JoinDueKey, std::to_string(_currentMeta->Id));
    SetProgressCommand();
    std::make_shared<TrophyTournamentProgressFlowTask>(trophies)->Register({.checkAlreadyCompleted = true});
}

/// An announced tournament may have started since the list arrived.
void TrophyTournamentEventService::TryStartUpcomingEvent() {
    GetLastJoinedEvent();
    if (!_currentEvent) return;
    if (!_currentMeta) {
        _currentMeta =
            std::make_shared<TrophyTournamentMetaEntity>(_currentEvent->Id, 0, State::Open, 0, SyncState::NeedSync);
        Records().InsertOrUpdateEntity(_currentMeta);
    }
    if (HasNickname()) SetTrophyTournamentSeen();
}

// ---- the home scene ----

bool TrophyTournamentEventService::ShouldShowEventDialogAutomatically() const {
    return _currentEvent && IsUnlocked() && _currentEvent->SeenState == IndicatorState::Indicate &&
           RemainingTime() > MinRemainingTime && (!_currentMeta || _currentMeta->Progress <= 0);
}

bool TrophyTournamentEventService::ShouldShowClaimDialog(State state) const {
    if (state != State::Joined || !_currentEvent || !IsDurationFinished()) return false;
    return _lastShownResultDialogEventId != _currentEvent->Id || ShouldForceRewardClaim();
}

void TrophyTournamentEventService::TryShowClaimDialog(State state) {
    if (!ShouldShowClaimDialog(state)) return;
    if (std::make_shared<TrophyTournamentShowClaimDialogFlowTask>()->RegisterOnce())
        TrophyTournamentAnalyticsHelper::SendEventResultAnalyticsData(*_currentMeta);
    else
        Log("Trophy tournament claim flow task already registered.");
}

void TrophyTournamentEventService::SetTrophyTournamentSeen() {
    if (!_currentEvent) return;
    _currentEvent->SeenState = IndicatorState::Seen;
    Schedule().UpdateEntity(_currentEvent);
}

void TrophyTournamentEventService::SetTrophyTournamentJoined() {
    Log(Format("User joined in a tournament, Event ID: {0}, Group Id: {1}", _currentMeta->Id, _currentMeta->GroupId));
    TrophyTournamentAnalyticsHelper::SendEventEnterAnalyticsData(*_currentMeta);
    UserPropertiesDao::Instance().UnsetKey(JoinDueKey);
    _currentMeta->State = State::Joined;
    Records().UpdateEntity(_currentMeta);
    UpdateNotifications();
}

void TrophyTournamentEventService::SetResultDialogShown() {
    if (!_currentEvent) return;
    _lastShownResultDialogEventId = _currentEvent->Id;
    UserPropertiesDao::Instance().SetKey(ResultShownKey, std::to_string(_currentEvent->Id));
}

bool TrophyTournamentEventService::ClaimCurrentTournament(const RewardList& rewards) {
    if (!IsJoined()) return false;
    const auto meta = _currentMeta;
    const auto markClaimed = [&] {
        meta->State = State::Claimed;
        Records().UpdateEntity(meta);
        if (!rewards.empty()) TrophyTournamentAnalyticsHelper::SendEventRewardClaimAnalyticsData(*meta, rewards);
    };
    if (rewards.empty())
        markClaimed();
    else if (!RewardGiver::Give(rewards,
                                {.reason = InventoryChangedData::TrophyTournamentReward, .markClaimed = markClaimed}))
        return false;
    for (const auto& reward : rewards)
        Log(Format("Trophy tournament reward claimed. RewardType: {0} Amount: {1} IsUnlimited: {2}", reward->RewardType,
                   reward->IsUnlimited ? reward->Amount * 60 : reward->Amount, reward->IsUnlimited));
    TessarBackendService::Instance().Send(std::make_shared<SyncTrophyTournamentClaimedCommand>(meta->GroupId));
    return true;
}

// ---- the backend ----

void TrophyTournamentEventService::SendTrophyTournamentParticipantListInfoCommand() {
    if (!_currentMeta) return OnParticipantListReceived.Raise(false);
    _openedStandingsEventId = _currentMeta->Id;
    TessarBackendService::Instance().Send(
        std::make_shared<GetTrophyTournamentInfoCommand>(_currentMeta->Id, _currentMeta->GroupId, true));
}

bool TrophyTournamentEventService::NeedSync() const {
    return _currentMeta && !IsDurationFinished() && _currentMeta->Sync == SyncState::NeedSync;
}

void TrophyTournamentEventService::SetProgressCommand() {
    CommandList commands;
    TryAddSetProgressCommand(commands);
    if (!commands.empty()) TessarBackendService::Instance().Send(std::move(commands));
}

void TrophyTournamentEventService::TryAddSetProgressCommand(CommandList& commands) {
    if (HasNickname() && NeedSync())
        commands.push_back(std::make_shared<SyncTrophyTournamentProgressCommand>(*_currentMeta));
}

/// Only the list of participants tells the player's trophies.
void TrophyTournamentEventService::AddInfoCommand(CommandList& commands) const {
    if (_currentEvent)
        commands.push_back(std::make_shared<GetTrophyTournamentInfoCommand>(
            _currentEvent->Id, _currentMeta ? _currentMeta->GroupId : 0, true));
}

void TrophyTournamentEventService::OnEntriesReceived(const Entries& entries) {
    HandOver(entries, *this, &TrophyTournamentEventService::OnEventListReceived);
}

void TrophyTournamentEventService::OnEventListReceived(const EventList<TrophyTournamentEventEntity>& events) {
    Schedule().UpdateEntities(events);
    _isUpcomingEventExist = Schedule().GetUpcomingEntry() != nullptr;
    OnEventChanged();
    if (ScopeManager::IsScopeActive(ServiceScopeEnum::GamePlayScope) && HasNickname()) SetTrophyTournamentSeen();
    UpdateNotifications();
}

void TrophyTournamentEventService::OnInfoMetaReceived(int eventId, int64_t groupId, State state, int rank,
                                                      Participants participants) {
    auto meta = Records().FindByPrimaryKey(eventId);
    if (meta && IsRefusal(state)) return OnRefused(meta, state);
    if (!meta) meta = std::make_shared<TrophyTournamentMetaEntity>(eventId, 0, state, 0, SyncState::Synced);
    Log(Format("Trophy tournament meta changed: Event Id{0}, Group Id:{1}", meta->Id, meta->GroupId));

    // A request without a group is answered for the running tournament, which by now may be the next one.
    if (groupId != 0 && GetEventIdFromGroupId(groupId) != GetEventIdFromGroupId(eventId)) {
        state = State::Open;
    } else {
        meta->Rank = rank;
        meta->GroupId = groupId;
        if (!participants.empty()) meta->UpdateParticipantList(std::move(participants));
    }
    SetState(*meta, state);
    Records().InsertOrUpdateEntity(meta);
    if (!_currentEvent || _currentEvent->Id != eventId) return;

    _currentMeta = meta;
    TryShowClaimDialog(state);
    TryShowEventDialogAutomatically();
    OnCurrentEventChanged.Raise();
}

/// Storing a refusal would cost the player's next trophies, or the result and its reward. Only a tournament that the
/// server can't describe long after its end is given up: it would keep the player out of all later ones.
void TrophyTournamentEventService::OnRefused(const std::shared_ptr<TrophyTournamentMetaEntity>& meta, State state) {
    constexpr int64_t patience = 7 * 24 * 3600;
    const auto event = Schedule().FindByPrimaryKey(meta->Id);
    const bool isLongOver = event && TimeService::Instance().CurrentTimeInSeconds() - event->EndTime > patience;
    if (!isLongOver || state != State::Error || meta->State != State::Joined) return;
    meta->State = state;
    Records().UpdateEntity(meta);
    OnEventChanged();
}

void TrophyTournamentEventService::SetState(TrophyTournamentMetaEntity& meta, State state) const {
    // The server calls a player joined only once it has their trophies. Going back would pay the joining gift again.
    const bool isJoinOnItsWay = meta.State == State::Joined && state == State::Open && NeedSync();
    if (meta.State != State::Claimed && !isJoinOnItsWay) meta.State = state;
}

void TrophyTournamentEventService::OnSyncProgressResponseReceived(int eventId, int sentProgress, int status) {
    if (status != SyncAccepted && status != SyncAcceptedShowRanking) return;
    const auto meta = Records().FindByPrimaryKey(eventId);
    if (!meta) return;
    if (meta->Progress <= sentProgress) {
        meta->Sync = SyncState::Synced;
        Records().UpdateEntity(meta);
    }
    if (status == SyncAcceptedShowRanking && eventId != _openedStandingsEventId)
        std::make_shared<TrophyTournamentShowProgressDialogFlowTask>()->RegisterOnce();
}

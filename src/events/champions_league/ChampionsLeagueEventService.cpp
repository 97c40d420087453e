/*
 * Takes the player through a league, from the offer to join, through the rounds, to the claim of
 * the reward. `ProcessEventData` decides what is current: an ended league that was joined comes
 * first, then the active event, then an offer without an event. Replies from the backend change
 * the stored record first and the state after it, and every change of state goes through
 * `SetState`, which also keeps the notifications in step. `OnLevelStart` must run before
 * `OnLevelWin`, because it moves the win streak out of the record. Closing a league starts the
 * decision again.
 */
#include "events/champions_league/ChampionsLeagueEventService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "analytics/events/LiveEventEvents.h"
#include "app/platform/NetworkUtils.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "device/notifications/NotificationData.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/Numbers.h"
#include "event_ui/champions_league/ChampionsLeagueFlowTasks.h"
#include "event_ui/champions_league/ChampionsLeagueViewService.h"
#include "events/EventInfoCommand.h"
#include "events/achievements/AchievementService.h"
#include "events/champions_league/ChampionsLeagueAnalyticsHelper.h"
#include "events/champions_league/ChampionsLeagueCommands.h"
#include "events/champions_league/ChampionsLeagueStageToLevelConverter.h"
#include "events/schedule/EventEntries.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

using Meta = ChampionsLeagueMetaEntity;

/// In seconds. An older result is fetched again, since another device may have claimed the reward.
static constexpr int64_t LongestResultAge = 60;

static ChampionsLeagueEventDao& Schedule() { return ChampionsLeagueEventDao::Instance(); }
static ChampionsLeagueMetaDao& Records() { return ChampionsLeagueMetaDao::Instance(); }
static TessarBackendService& Backend() { return TessarBackendService::Instance(); }
static int PlayerLevel() { return InventoryService::Instance().CurrentLevel(); }
// Replies can arrive after the player has left the home scene, so the code that handles them asks
// this before it touches the view.
static bool IsAtHome() { return ScopeManager::IsScopeActive(ServiceScopeEnum::MainSceneScope); }
static void Log(const std::string& line) { LogManager::LogInfo(LogTag::ChampionsLeague, line); }
static void Warn(const std::string& line) { LogManager::LogWarning(LogTag::ChampionsLeague, line); }
static void Error(const std::string& line) { LogManager::LogError(LogTag::ChampionsLeague, line); }

static void TryRegisterJoinFlowTask() {
    // Several paths lead here for the same offer. `RegisterOnce` refuses a second task, so a
    // repeated call only leaves a warning.
    if (!std::make_shared<ChampionsLeagueJoinDialogFlowTask>()->RegisterOnce())
        Warn("Tried to register duplicate Champions League join flow task!");
}

static void TryRegisterResultFlowTask(int64_t groupId) {
    if (!std::make_shared<ChampionsLeagueGetResultDataFlowTask>(groupId)->RegisterOnce())
        Warn("Tried to register duplicate Champions League result flow task!");
}

void ChampionsLeagueEventService::OnMainSceneInitialize() {
    // `UpdateState` rather than the stored state, so that a league that ran out in the meantime
    // goes to the claim and not to its standings.
    switch (UpdateState()) {
        case State::WaitingForJoin: TryRegisterJoinFlowTask(); break;
        case State::Playing:
            // The standings open by themselves once per event, after the first trophy.
            if (NetworkUtils::IsThereConnection() && _currentEvent->SeenState == IndicatorState::Indicate &&
                _currentMeta->Progress > 0)
                std::make_shared<ChampionsLeagueShowProgressDialogFlowTask>()->Register();
            break;
        // Registers the result flow again if it is gone. If the clock turns out to be before the
        // end, this puts the state back to `Playing` instead.
        case State::WaitingForClaim: TryClaimLatestExpiredEvent(); break;
        case State::NotAvailable:
        // An event may have begun, or the conditions for joining may have been met, since the last
        // decision.
        case State::RequirementsNotMet: ProcessEventData(); break;
    }
    ChampionsLeagueViewService::Instance().Initialize();
}

void ChampionsLeagueEventService::OnUserChanged() {
    // Without this, an event that is the same for both users would count as unchanged, and the new
    // user would keep the other one's streak and rank.
    Reset();
    ProcessEventData();
}

// ---- which event is current ----

void ChampionsLeagueEventService::ProcessEventData() {
    // The order matters. Each step runs only if the one before found nothing, so an unclaimed
    // league holds back the next one, and the offer without an event replaces the `NotAvailable`
    // that `TryInitializeCurrentEvent` has just set.
    if (!TryClaimLatestExpiredEvent() && !TryInitializeCurrentEvent()) TryJoinCurrentEvent();
}

// Returns true only if the latest joined league has ended. Once claimed, its record no longer
// counts as joined, so the next call doesn't find it again.
bool ChampionsLeagueEventService::TryClaimLatestExpiredEvent() {
    const Record meta = Records().GetLatestJoinedEntry();
    if (!meta) return false;
    const auto event = Schedule().FindByPrimaryKey(meta->Id);
    if (!event) {
        Error(
            Format("Event entry for latest expired meta entry is null! Can not claim event. Event id: {0}", meta->Id));
        return false;
    }
    // The second of `FinishTime` itself belongs to the end: with a finish at 1000, 999 is still
    // running and 1000 is over. `RemainingTime() < 1` draws the same line.
    if (TimeService::Instance().CurrentTimeInSeconds() < event->FinishTime) {
        Log("There are no expired Champions League events exist.");
        // The device's clock was past the end for a while.
        if (_state == State::WaitingForClaim && CurrentEventId() == meta->Id) SetState(State::Playing);
        return false;
    }
    Log("Expired Champions League event exist, will try to claim rewards. Event data: " + event->ToString());
    // Event and record change as a pair, and before `SetState`, so that its listeners already read
    // the ended league.
    _currentEvent = event;
    _currentMeta = meta;
    SetState(State::WaitingForClaim);
    // May run many times for the same league. The task is registered once, and the request below
    // is not repeated while its answer is pending.
    TryRegisterResultFlowTask(meta->GroupId);
    GetEventResultFromBackend(meta->GroupId);  // now, before the home scene's requests fill the queue
    OnCurrentEventChanged.Raise();
    return true;
}

// Returns whether there is an active event, even if the player can't join it or has already
// claimed it. False lets the caller go on to an offer without an event.
bool ChampionsLeagueEventService::TryInitializeCurrentEvent() {
    const auto active = Schedule().GetActiveEntry();
    // Compares the contents, not only the id, so changed data for the same league leads to a reset
    // as well, and so does the lack of an active event.
    if (_currentEvent && !(active && *active == *_currentEvent)) {
        Log("Current event data updated, resetting event service");
        // The backend may change a running league. That must not cost the streak of the round being played.
        const int streak = active && active->Id == _currentEvent->Id ? _winStreakBeforeLevelStart : 0;
        // Sets the streak to 0, which is why it is read before and put back after. A streak of 3
        // stays 3 for the same id and becomes 0 for another league.
        Reset();
        _winStreakBeforeLevelStart = streak;
    }
    _currentEvent = active;
    _currentMeta = active ? Records().FindByPrimaryKey(active->Id) : nullptr;
    if (active && !_currentMeta) {
        // Leaves without setting a state or raising `OnCurrentEventChanged`; the reply to the
        // request does both.
        StartNewRecord();
        return true;
    }
    if (active)
        UpdateStateFromMeta();
    else
        SetState(State::NotAvailable);
    OnCurrentEventChanged.Raise();
    return active != nullptr;
}

/// The state follows when the server has told whether the player has joined on another device.
void ChampionsLeagueEventService::StartNewRecord() {
    // Stored before the server is asked, so that a further `ProcessEventData` finds this record
    // and doesn't start another one.
    _currentMeta = std::make_shared<Meta>(_currentEvent->Id, 0, 1, Meta::StateOpen, 0, SyncState::Synced);
    Records().InsertEntity(_currentMeta);
    // The reply is taken over only if the current record is still open and belongs to the same
    // event. Otherwise a late reply could overwrite a join that was completed in the meantime.
    Backend().Send(std::make_shared<GetChampionsLeagueInfoCommand>(0, false, [this](int status, const InfoMeta* info) {
        if (_currentMeta && _currentMeta->State == Meta::StateOpen && IsReplySuccessful(status) && info &&
            GetEventId(info->groupid()) == _currentMeta->Id) {
            _currentMeta->UpdateDataWithInfoMeta(status, info);
            Records().UpdateEntity(_currentMeta);
        }
        // Also runs after a failed request: the record is then still open, and the player gets the
        // offer.
        if (_currentMeta) UpdateStateFromMeta();
        OnCurrentEventChanged.Raise();
    }));
}

// Needs a current record. An open one leads to the offer, a joined one to playing or to the claim,
// depending on the time left.
void ChampionsLeagueEventService::UpdateStateFromMeta() {
    if (_currentMeta->State == Meta::StateOpen) return TryJoinCurrentEvent();
    // A league that has been claimed ends up here. Its event still counts as active for
    // `TryInitializeCurrentEvent`, so no second offer follows while it lasts.
    if (_currentMeta->State != Meta::StateJoined) return SetState(State::NotAvailable);
    if (RemainingTime() >= 1) return SetState(State::Playing);
    // The claim can find nothing, for example if the schedule has no entry for the latest joined
    // record. The state must leave `Playing` even then.
    if (!TryClaimLatestExpiredEvent()) SetState(State::WaitingForClaim);
}

/// A player can wait for joining without a current event; the join then asks for the list.
void ChampionsLeagueEventService::TryJoinCurrentEvent() {
    if (!ChampionsLeagueAbTestService::Instance().CheckChampionsLeagueJoinConditions())
        return SetState(State::RequirementsNotMet);
    // `OnJoinResponseReceived` and the home scene rely on this state, and `TryRepeatOffer` refuses
    // in any other.
    SetState(State::WaitingForJoin);
    TryRegisterJoinFlowTask();
}

// Clears what is held in memory and leaves the stored records alone. A result request under way
// still fills its own answer, but the next call asks again.
void ChampionsLeagueEventService::Reset() {
    _currentEvent = nullptr;
    _currentMeta = nullptr;
    _winStreakBeforeLevelStart = 0;
    CurrentRank = -1;
    _resultAnswer = nullptr;
    // Comes last, so that listeners find no event and no record.
    SetState(State::NotAvailable);
}

// ---- state ----

void ChampionsLeagueEventService::SetState(State state) {
    const State old = std::exchange(_state, state);
    Log(Format("Service state updated: {0} -> {1}", EnumName(old), EnumName(state)));
    // Setting the same state again is only logged. Listeners aren't called and the notifications
    // aren't scheduled anew.
    if (state == old) return;
    OnEventStateChanged.Raise();
    // Notifications matter only on entering or leaving `Playing`. Entering clears the old ones
    // before scheduling, so none are doubled; leaving only clears them.
    if (state != State::Playing && old != State::Playing) return;
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::VovuduzIrivoz);
    if (state != State::Playing) return;
    NotificationService::Instance().SetChampionsLeagueNotifications();
    // The player may have joined on another device, which the server tells only after the home scene has opened.
    if (IsAtHome()) ChampionsLeagueViewService::Instance().Enable();
}

// The end is noticed when someone asks, so `GetState` can still return `Playing` after it. This
// changes the state only; the result flow is started by `TryClaimLatestExpiredEvent`.
ChampionsLeagueEventService::State ChampionsLeagueEventService::UpdateState() {
    if (_state == State::Playing && RemainingTime() < 1) SetState(State::WaitingForClaim);
    return _state;
}

bool ChampionsLeagueEventService::IsPlayingOrWaitingForClaimChampionsLeague() {
    const State state = UpdateState();
    return state == State::Playing || state == State::WaitingForClaim;
}

int64_t ChampionsLeagueEventService::RemainingTime() const {
    return _currentEvent ? _currentEvent->FinishTime - TimeService::Instance().CurrentTimeInSeconds() : 0;
}

int64_t ChampionsLeagueEventService::TotalPlayableDurationForActiveEvent() const {
    // The record is read without a check because it is set and cleared together with the event.
    return _currentEvent ? _currentEvent->FinishTime - _currentMeta->JoinTime : 0;
}

std::string ChampionsLeagueEventService::GetCurrentSegmentForAnalytic() const {
    if (!_currentEvent) return "0";
    // The group id carries the event in its low 22 bits and the segment in the ten bits above. For
    // example, 12582917 is 3 * 4194304 + 5: segment 3 of event 5.
    return PlayerLevel() == CurrentEventStartLevel() + 1 ? "max_segment" : std::to_string(GetSegment(CurrentGroupId()));
}

// Stored, so that the standings don't open by themselves again after a restart.
void ChampionsLeagueEventService::SetCurrentEventSeen() {
    if (!_currentEvent) return;
    _currentEvent->SeenState = IndicatorState::Seen;
    Schedule().UpdateEntity(_currentEvent);
}

bool ChampionsLeagueEventService::IsReplySuccessful(int status) {
    // A range check, so it depends on the numeric order of the constants: any status between these
    // two counts as success.
    return status >= Meta::StateOpen && status <= Meta::StateClaimed;
}

// ---- rounds ----

ChampionsLeagueEventData::LevelData ChampionsLeagueEventService::GetLevelData(int stage) const {
    if (!_currentEvent) return {};
    // Read each time, since a full sync can change it. It is 0 if the reply to the first join was lost.
    const int enterLevel = UserPropertiesDao::Instance().LastChampionsLeagueEnterLevel();
    // The stored level goes first, so the rounds keep their starting point when the player's level
    // changes. With 100 stored and a player at 120, the converter gets 100; with 0 stored, it gets
    // 120.
    return ChampionsLeagueStageToLevelConverter(*_currentEvent->EventData, enterLevel > 0 ? enterLevel : PlayerLevel())
        .GetLevelData(stage);
}

int ChampionsLeagueEventService::GetProgressToGain() const {
    // The win about to be made counts too: a streak of 0 earns 1 trophy, 3 earns 4, and 4 or more
    // earns 5. Only the trophies are limited, not the streak.
    return _currentEvent ? std::min(_winStreakBeforeLevelStart + 1, WinStreakBonusProgressLimit) : 0;
}

void ChampionsLeagueEventService::OnLevelStart() {
    if (_state != State::Playing) return;
    // Only a win stores the streak again, so closing the game loses it too.
    _winStreakBeforeLevelStart = std::exchange(_currentMeta->WinStreak, 0);
    // A lost round needs no code of its own. With a streak of 3, the record now holds 0 and the
    // member holds 3; a win stores 4, and anything else leaves the 0.
    Records().UpdateEntity(_currentMeta);
}

void ChampionsLeagueEventService::OnLevelWin() {
    // Asks the stored state and not the clock, so a win counts as long as nothing has noticed the
    // end yet.
    if (_state != State::Playing) return;
    Meta& meta = *_currentMeta;
    const int gain = GetProgressToGain(), streak = _winStreakBeforeLevelStart + 1;
    // Added in 64 bits and then clamped, so that a value near the limit of `int` can't overflow.
    const int progress = ClampToInt(int64_t(meta.Progress) + gain);
    Log(Format("Stage {0} won! Win streak: {1} -> {2} / Progress: {3} -> {4}", meta.Stage, _winStreakBeforeLevelStart,
               streak, meta.Progress, progress));
    // Saved with the new trophies before anything is sent. If the request or its reply is lost,
    // the mark stays and `AddEventCommands` sends the progress again.
    meta.Sync = SyncState::NeedSync;
    meta.Progress = progress;
    meta.WinStreak = streak;
    meta.Stage = ClampToInt(int64_t(meta.Stage) + 1);
    Records().UpdateEntity(_currentMeta);
    std::make_shared<ChampionsLeagueProgressFlowTask>(gain)->Register({.checkAlreadyCompleted = true});
    Backend().Send(std::make_shared<SyncChampionsLeagueProgressCommand>(meta));
    OnRoundWon.Raise();
}

// ---- joining ----

bool ChampionsLeagueEventService::TryRepeatOffer() {
    // The conditions for joining aren't checked again; the state stands for them. The result is
    // true even if the offer is already registered.
    if (_state != State::WaitingForJoin) return false;
    std::make_shared<ChampionsLeagueJoinDialogFlowTask>()->RegisterOnce({.active = true, .upcoming = true});
    return true;
}

void ChampionsLeagueEventService::Join(std::function<void(JoinResult)> onAnswer) {
    // A join after the end leads into a league that the stored list may not have.
    if (CurrentEventId() != 0 && RemainingTime() > 0)
        return Backend().Send(std::make_shared<JoinChampionsLeagueCommand>(
            PlayerLevel(),
            [this, onAnswer](int status, const InfoMeta* info) { onAnswer(OnJoinResponseReceived(status, info)); }));
    // The order of the two commands matters. The join's reply stores a joined record for its
    // league, and when the list then makes that event current, the record is found and leads to
    // `Playing`. Only the callbacks of the list command call `onAnswer`.
    Backend().Send(
        CommandList{std::make_shared<JoinChampionsLeagueCommand>(PlayerLevel(),
                                                                 [this](int status, const InfoMeta* info) {
                                                                     // A lost connection says nothing about the league,
                                                                     // and `ProcessEventInfoMeta` would log it as an
                                                                     // unexpected state.
                                                                     if (status != Command::ResultConnectionFailure)
                                                                         ProcessEventInfoMeta(status, info);
                                                                 }),
                    std::make_shared<EventInfoCommand>([this, onAnswer] { onAnswer(OnEventInfoReceivedAfterJoin()); },
                                                       [onAnswer] { onAnswer(JoinResult::NoEvent); })});
}

ChampionsLeagueEventService::JoinResult ChampionsLeagueEventService::OnJoinResponseReceived(int status,
                                                                                            const InfoMeta* info) {
    if (status == Meta::StateError) Error("Error occured while trying to join Champions League!");
    if (status == Meta::StateNotFound) Error("Active Champions League event could not be found!");
    // The errors above are only logged; every status but `StateJoined` ends here, as does a reply
    // without data.
    if (status != Meta::StateJoined || !info) return JoinResult::Refused;

    const int expectedId = CurrentEventId(), joinedId = GetEventId(info->groupid());
    if (joinedId != expectedId)
        Warn(Format("Tried to join Champions League event with id {0} but joined event with id {1}!", expectedId,
                    joinedId));
    // Must come before the switch of events. If 41 was expected and 42 was joined, this stores 42
    // as joined, and `TryInitializeCurrentEvent` then finds that record instead of starting an
    // open one.
    ProcessEventInfoMeta(status, info);
    if (joinedId != expectedId) TryInitializeCurrentEvent();  // the next league has begun meanwhile
    CompleteJoin(info->groupid());
    return JoinResult::Joined;
}

ChampionsLeagueEventService::JoinResult ChampionsLeagueEventService::OnEventInfoReceivedAfterJoin() {
    if (!_currentEvent) {
        Error("Decided to join Champions League but could not receive active event from backend!");
        return JoinResult::NoEvent;
    }
    // `Playing` shows that the join's record was found for the listed event. In any other state
    // the player has an event but no place in it.
    if (_state != State::Playing) return JoinResult::Refused;
    CompleteJoin(CurrentGroupId());
    return JoinResult::Joined;
}

void ChampionsLeagueEventService::CompleteJoin(int64_t groupId) {
    // `ProcessEventInfoMeta` skips this for a league that wasn't current when the reply came, so
    // it is stored here for every join.
    UserPropertiesDao::Instance().SetLastChampionsLeagueEnterLevel(PlayerLevel());
    if (IsAtHome()) ChampionsLeagueViewService::Instance().Enable();
    OnJoinNewEvent.Raise();
    AchievementService::Instance().ClaimUnclaimedAchievements();
    TessarAnalytics::SendChampionsLeagueEnterData(GetEventId(groupId), groupId);
}

// ---- the end ----

/// Returns the player's rank by the order of the list, or 0 if the player is not in it.
static int FindPlaceOfPlayer(const ChampionsLeagueEventService::InfoMeta& info) {
    const auto& rows = info.participants();
    const auto row =
        std::ranges::find(rows, UserService::Instance().UserId(), [](const auto& r) { return r.userid(); });
    // The iterator's distance starts at 0, so the player in the third row gets 2 + 1 = 3.
    return row == rows.end() ? 0 : int(row - rows.begin()) + 1;
}

// Returns at once. The caller keeps the answer and watches it: without an `ArrivalTime` the
// request is still under way, and the callback later fills that same object.
auto ChampionsLeagueEventService::GetEventResultFromBackend(int64_t groupId) -> std::shared_ptr<const ResultAnswer> {
    const auto now = [] { return TimeService::Instance().CurrentTimeInSeconds(); };
    // A pending answer is shared, and one that arrived without a result is asked for again. A
    // result that came at 1000 is good until 1060 and too old at 1061; `std::abs` covers a clock
    // that was set back.
    const auto isUsable = [&](const ResultAnswer& answer) {
        return !answer.ArrivalTime || (answer.Result && std::abs(now() - *answer.ArrivalTime) <= LongestResultAge);
    };
    if (_resultAnswer && _resultAnswer->GroupId == groupId && isUsable(*_resultAnswer)) return _resultAnswer;

    // Kept before sending, so that a second call meets the pending answer. The callback holds its
    // own pointer and is not affected if the member is replaced.
    const auto answer = _resultAnswer = std::make_shared<ResultAnswer>(groupId);
    Backend().Send(std::make_shared<GetChampionsLeagueInfoCommand>(
        groupId, true, [this, groupId, answer, now](int status, const InfoMeta* info) {
            answer->ArrivalTime = now();  // first: after an error below, the result must be asked for again
            // A copy, because `info` may be null and the gaps are filled below. The group id is
            // needed later to find the record, and the rank to choose the rewards.
            InfoMeta result = info ? *info : InfoMeta();
            if (result.groupid() == 0) result.set_groupid(groupId);
            if (result.rank() < 1) result.set_rank(FindPlaceOfPlayer(result));
            if (result.rank() >= 1)
                OnBeforeEventClaim.Raise(result, Schedule().FindByPrimaryKey(GetEventId(result.groupid())).get());

            // A league without a result must be closed too, or it blocks every later one.
            if (status == Meta::StateClaimed || status == Meta::StateNotFound || status == Meta::StateAlreadyClaimed)
                CloseLeague(groupId, nullptr);
            const bool isFinal = status == Meta::StateJoined && info;
            // A player without a place has no result to look at, so the league is closed right
            // away and `Result` stays null.
            if (isFinal && result.rank() < 1) ClaimResult(result);
            if (isFinal && result.rank() >= 1) answer->Result = std::make_shared<InfoMeta>(result);
        }));
    return answer;
}

bool ChampionsLeagueEventService::ClaimResult(const InfoMeta& result) { return CloseLeague(result.groupid(), &result); }

bool ChampionsLeagueEventService::CloseLeague(int64_t groupId, const InfoMeta* result) {
    const Record meta = Records().FindByPrimaryKey(GetEventId(groupId));
    // Lets a league be closed once. A second claim finds `StateClaimed`, gets false and gives
    // nothing.
    if (!meta || meta->State != Meta::StateJoined) return false;
    const RewardList rewards = result ? RewardDataUtils::GetChampionsLeagueRewards(result->rank()) : RewardList();
    // Handed to `RewardGiver`, so that the reward and the mark are stored together. It uses locals
    // by reference and must not outlive this call. `result` is never null where it is read, since
    // there are no rewards without one.
    const auto markClaimed = [&] {
        meta->State = Meta::StateClaimed;
        Records().UpdateEntity(meta);
        if (!rewards.empty()) ChampionsLeagueAnalyticsHelper::SendEventRewardClaimAnalyticsData(*result, rewards);
    };
    if (rewards.empty())
        markClaimed();
    else if (!RewardGiver::Give(rewards,
                                {.reason = InventoryChangedData::ChampionsLeagueReward, .markClaimed = markClaimed}))
        return false;
    for (const auto& reward : rewards)
        Log(Format("Champions League reward claimed. RewardType: {0} Amount: {1}", reward->RewardType, reward->Amount));
    // Without a result the server has nothing to learn: it has closed or forgotten the league
    // itself.
    if (result) Backend().Send(std::make_shared<SyncChampionsLeagueClaimedCommand>(meta->Id));
    OnResultFlowCompleted();
    return true;
}

void ChampionsLeagueEventService::OnResultFlowCompleted() {
    SetState(State::NotAvailable);
    // Before `ProcessEventData`, which may enable the view for the next league; the other way
    // round, that view would be disabled again.
    if (IsAtHome()) ChampionsLeagueViewService::Instance().Disable();
    ProcessEventData();
}

// ---- the backend ----

void ChampionsLeagueEventService::AddEventCommands(CommandList& commands) {
    if (!IsPlayingOrWaitingForClaimChampionsLeague()) return;
    commands.push_back(std::make_shared<GetChampionsLeagueInfoCommand>(0, false));
    // Makes up for a progress command whose reply never came. After the end only the info is asked
    // for. The record exists in both states that get this far.
    if (RemainingTime() > 0 && _currentMeta->Sync == SyncState::NeedSync && !Backend().IsForcedRefreshForCL)
        commands.push_back(std::make_shared<SyncChampionsLeagueProgressCommand>(*_currentMeta));
}

void ChampionsLeagueEventService::AddInfoCommand(CommandList& commands) const {
    if (_state != State::Playing) return;  // otherwise the join or the result tells the rest
    // This method is const, so the callback reaches the service through `Instance()` to change the
    // record.
    commands.push_back(std::make_shared<GetChampionsLeagueInfoCommand>(
        CurrentGroupId(), true,
        [](int status, const InfoMeta* info) { Instance().TakeRoundsOfOtherDevices(status, info); }));
}

void ChampionsLeagueEventService::TakeRoundsOfOtherDevices(int status, const InfoMeta* info) {
    // The current league may have changed while the request was under way; its rounds must not go
    // into another record.
    if (status != Meta::StateJoined || !info || !_currentMeta || GetEventId(info->groupid()) != _currentMeta->Id)
        return;
    _currentMeta->RaiseProgressWithInfoMeta(*info);
    Records().UpdateEntity(_currentMeta);
}

void ChampionsLeagueEventService::OnEntriesReceived(const Entries& entries) {
    HandOver(entries, *this, &ChampionsLeagueEventService::OnEventListReceived);
}

void ChampionsLeagueEventService::OnEventListReceived(const EventList<ChampionsLeagueEventEntity>& events) {
    // The schedule is updated first, since the active entry is read from it.
    Schedule().UpdateEntities(events);
    const auto active = Schedule().GetActiveEntry();
    if (_currentEvent) {
        // Nothing has changed, so the round being played and the state are left alone.
        if (active && *active == *_currentEvent) return;
        Warn("Current event data updated by data received from backend. Reinitializing Champions League!");
    } else {
        // With no event before or after, there is nothing to decide, and a waiting offer stays as
        // it is.
        if (!active) return;
        Log("Event data received from backend. Initializing Champions League!");
    }
    ProcessEventData();
}

/// Returns the current record if the reply is about the current event. Otherwise it warns, and returns the stored
/// record of that event or a new, joined one.
ChampionsLeagueEventService::Record ChampionsLeagueEventService::FindRecordFor(const InfoMeta& info) const {
    const int eventId = GetEventId(info.groupid());
    if (_currentMeta && eventId == _currentMeta->Id) return _currentMeta;
    Warn(Format("Received Champions League info meta does not belong to current event. Current: {0} Received: {1}",
                CurrentEventId(), eventId));
    const Record stored = Records().FindByPrimaryKey(eventId);
    // A new record exists only in memory. Both callers save it with `InsertOrUpdateEntity`.
    return stored ? stored : std::make_shared<Meta>(eventId, Meta::StateJoined, &info);
}

void ChampionsLeagueEventService::ProcessEventInfoMeta(int status, const InfoMeta* info) {
    if (status == Meta::StateOpen) return Warn("Open but not joined Champions League event tried to be processed!");
    if (status != Meta::StateJoined)
        return Error(Format("Unexpected state received for Champions League! Can not resolve state {0}.", status));
    if (!info) return;
    const Record meta = FindRecordFor(*info);
    if (meta->State == Meta::StateClaimed) return;  // the server has missed the claim; it must not be paid again
    meta->UpdateDataWithInfoMeta(Meta::StateJoined, info);
    Records().InsertOrUpdateEntity(meta);
    // `FindRecordFor` returns the very object held as current, so comparing pointers is enough.
    // Another league is only stored here, and its state follows when it becomes current.
    if (meta != _currentMeta) return;
    UserPropertiesDao::Instance().SetLastChampionsLeagueEnterLevel(PlayerLevel());
    SetState(State::Playing);
}

void ChampionsLeagueEventService::ForceUpdateChampionsLeagueProgress(int status, const InfoMeta* info) {
    if (status != Meta::StateJoined)
        return Error(
            Format("Unexpected state received for Champions League! Can not update progress for state {0}.", status));
    if (!info) return;
    const Record meta = FindRecordFor(*info);
    // Can also lower the trophies, unlike `TakeRoundsOfOtherDevices`.
    meta->ForceUpdateProgressWithInfoMeta(info);
    Records().InsertOrUpdateEntity(meta);
}

void ChampionsLeagueEventService::OnInfoResponseReceived(int status, const InfoMeta* info) {
    // A failed reply keeps the last known rank.
    if (!IsReplySuccessful(status) || !info) return;
    CurrentRank = info->rank();
    OnRankUpdated.Raise(CurrentRank);
}

void ChampionsLeagueEventService::OnSyncProgressResponseReceived(int eventId, int sentProgress, int status) {
    if (!_currentMeta || _currentMeta->Id != eventId) return;
    if (status == Meta::StateNotFound)
        Warn(Format("Meta data could not be received from backend for event with group id: {0}", CurrentGroupId()));
    if (status == Meta::StateThrottled) Warn("Event progress could not be synced because of throttle!");
    if (status == Meta::StateError) Error("Received error while trying to sync event progress!");
    // A round may have been won while the request was under way. If 7 was sent and the record now
    // has 10, the mark stays and the 10 is sent later; only if nothing was added is the record
    // synced.
    if (!IsReplySuccessful(status) || _currentMeta->Progress > sentProgress) return;
    _currentMeta->Sync = SyncState::Synced;
    Records().UpdateEntity(_currentMeta);
}

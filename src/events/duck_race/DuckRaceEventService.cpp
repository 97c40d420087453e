#include "events/duck_race/DuckRaceEventService.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/platform/NetworkUtils.h"
#include "app/platform/PreferenceUtils.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/Numbers.h"
#include "event_ui/duck_race/DuckRaceDialogHelper.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/duck_race/DuckRaceAnalyticsHelper.h"
#include "events/duck_race/DuckRaceBubbleProcessorService.h"
#include "events/duck_race/DuckRaceCommandHelper.h"
#include "events/duck_race/DuckRaceCommands.h"
#include "events/duck_race/DuckRaceOpponentDao.h"
#include "events/duck_race/DuckRaceProgressService.h"
#include "events/schedule/EventEntries.h"
#include "home/MainSceneActionService.h"
#include "protocol/LocalId.h"
#include "protocol/events/duckRaceInfoMeta.pb.h"

using enum DuckRaceState;

static constexpr const char* JoinNeededKey = "dr_join_needed";
static constexpr const char* ShownRaceIdKey = "last_duck_race_info_dialog_shown_race_id";
static constexpr const char* DidShowTutorialKey = "tutorial_episode_race";
static constexpr const char* LastStepTimeKey = "dr_last_step_time";
static constexpr const char* DueGiftEventIdKey = "dr_due_life_gift_event_id";
static constexpr const char* NicknameTriggerReason = "DuckRace";

static UserPropertiesDao& Properties() { return UserPropertiesDao::Instance(); }
static DuckRaceProgressService& Progress() { return DuckRaceProgressService::Instance(); }
static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }
static int ToDifficulty(int received) {
    return std::clamp(received, DuckRaceMetaDao::DefaultDifficulty, DuckRaceEventService::MaxDifficulty);
}
static bool IsMainLevelSelected() { return LevelDataService::Instance().LevelType == LevelType::Main; }

// ---- life cycle ----

void DuckRaceEventService::Initialize() {
    Progress().OnSimulationFinished = [this](int64_t time) { FinishCurrentEvent(time); };
    _lastShownInfoDialogRaceId = Properties().GetKey(ShownRaceIdKey, 0);
    ProcessEventData();
    DuckRaceBubbleProcessorService::Instance().Initialize();
}

void DuckRaceEventService::OnUserChanged() {
    Progress().Clear();
    Progress().LevelStartProgresses.clear();
    StateAtLevelStart = None;
    Initialize();
}

void DuckRaceEventService::ProcessEventData() {
    FindActiveEventAndMeta();
    Progress().Initialize();
    if (IsTryActive()) Progress().StartSimulation(_currentEvent, _currentMeta);
    OnCurrentEventChanged.Raise();
    DuckRaceDialogHelper::TryShowJoinDialogAutomatically();
}

void DuckRaceEventService::OnMainSceneInitialize() {
    if (!NetworkUtils::IsThereConnection() || !IsEventActive()) return;
    DuckRaceDialogHelper::TryShowInfoDialogAutomaticallyForResult();
    // The game or the home scene was closed before the player took the gift.
    if (IsPlaying() && IsWelcomeGiftDue())
        DuckRaceDialogHelper::ShowInfoDialogAutomatically(UserFlowAction::DuckRaceFlowTask, {.didJustJoin = true});
    DuckRaceCommandHelper::TrySendJoinCommand();
    DuckRaceDialogHelper::TryShowJoinDialogAutomatically();
}

void DuckRaceEventService::FindActiveEventAndMeta() {
    DuckRaceEventDao& races = DuckRaceEventDao::Instance();
    _currentMeta = DuckRaceMetaDao::Instance().GetLastEntry();
    const bool isUnfinished = _currentMeta && _currentMeta->TryCount >= 1 &&
                              _currentMeta->State < DuckRaceMetaEntity::StateResultsSeen &&
                              Now() >= _currentMeta->TryFinishTime;
    _currentEvent = isUnfinished ? races.FindByPrimaryKey(_currentMeta->Id) : nullptr;
    if (!_currentEvent) {
        _currentEvent = races.GetActiveEntry();
        _currentMeta = _currentEvent ? DuckRaceMetaDao::Instance().FindByPrimaryKey(_currentEvent->Id) : nullptr;
    }
    if (_currentMeta) _currentMeta->Difficulty = ToDifficulty(_currentMeta->Difficulty);  // old saves may hold 0
    Progress().UpdateRecords(_currentEvent, _currentMeta);
}

void DuckRaceEventService::SaveTry() { DuckRaceMetaDao::Instance().InsertOrUpdateEntity(_currentMeta); }

// ---- state ----

DuckRaceState DuckRaceEventService::GetState() const {
    if (!_currentEvent || InventoryService::Instance().CurrentLevel() < MinLevel || Now() < _currentEvent->StartTime)
        return None;
    if (_currentMeta && !_currentMeta->IsResultsSeen()) {
        if (Progress().IsPlayerFinished()) return PlayerFinished;
        if (Progress().IsOthersFinished()) return OthersFinished;
        if (RemainingTime() < 0) return DurationFinished;
        if (!_currentMeta->IsWaitingForJoin()) return Playing;
    }
    return RemainingTime() > MinRemainingTime ? WaitingForJoin : None;
}

int64_t DuckRaceEventService::RemainingTime() const { return _currentEvent ? _currentEvent->EndTime - Now() : 0; }

EventList<DuckRaceEventEntity> DuckRaceEventService::GetUpcomingDuckRaceEvents() const {
    return DuckRaceEventDao::Instance().GetUpcomingEntries();
}

int DuckRaceEventService::CurrentDifficulty() const {
    return _currentMeta ? _currentMeta->Difficulty : DuckRaceMetaDao::GetDefaultDifficulty();
}

int DuckRaceEventService::AnnouncedDifficulty() const {
    return std::clamp(CurrentDifficulty() + (IsRewardClaimedInTry() ? 1 : 0), 1, MaxDifficulty);
}

int DuckRaceEventService::GetDifficultyTarget(int offset) const {
    if (!_currentEvent || _currentEvent->Data->DifficultyTargets.empty()) {
        LogManager::LogTrace(LogTag::DuckRace, Format("Get difficulty target for event {0} returned default value {1}.",
                                                      GetEventId(), OldDuckRaceConstantTarget));
        return OldDuckRaceConstantTarget;
    }
    const std::vector<int>& targets = _currentEvent->Data->DifficultyTargets;
    const int difficulty = std::min(int(targets.size()), _currentMeta ? _currentMeta->Difficulty + offset : 1);
    LogManager::LogTrace(LogTag::DuckRace,
                         Format("Get difficulty target for event {0} count {1} and offset {2} with minimum value {3}",
                                GetEventId(), targets.size(), offset, difficulty));
    return targets[size_t(std::max(difficulty - 1, 0))];
}

// ---- the server's answers ----

void DuckRaceEventService::OnEntriesReceived(const Entries& entries) {
    HandOver(entries, *this, &DuckRaceEventService::OnEventListReceived);
}

void DuckRaceEventService::AddUnsentCommands(CommandList& commands) {
    DuckRaceCommandHelper::TryAddSetStateCommand(commands);
}

void DuckRaceEventService::OnEventListReceived(const EventList<DuckRaceEventEntity>& events) {
    DuckRaceEventDao::Instance().UpdateEntities(events);
    const auto previous = _currentEvent;
    FindActiveEventAndMeta();
    if (_currentEvent && (!previous || _currentEvent->Id != previous->Id)) {
        if (_currentMeta)
            OnCurrentEventChanged.Raise();
        else
            DuckRaceCommandHelper::GetCurrentEventMeta();
    }
    UpdateNotifications();
}

void DuckRaceEventService::UpdateNotifications() {
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::DuckRace);
    NotificationService::Instance().SetDuckRaceNotifications();
}

void DuckRaceEventService::AddInfoCommand(CommandList& commands) const {
    if (_currentEvent) commands.push_back(std::make_shared<GetDuckRaceInfoCommand>(_currentEvent->Id));
}

void DuckRaceEventService::OnInfoMetaReceived(const Info& info) {
    // While a join is on its way, the server may still describe the try before.
    if (!IsJoinPending() || GetTryCount(info.trycount()) > _currentMeta->TryCount) UpdateInfoMeta(info);
}

void DuckRaceEventService::UpdateInfoMeta(const Info& info) {
    if (!_currentEvent) return;
    const bool isOfAnotherRace = info.eventid() != 0 && Protocol::LocalId(info.eventid()) != _currentEvent->Id;
    if (info.opponents().opponents_size() > 0 && !isOfAnotherRace) {
        StoreServerTry(info);
        Progress().Clear();  // the state below must not come from the lanes of the try before
        Progress().Initialize();
    }
    if (IsTryActive())
        Progress().StartSimulation(_currentEvent, _currentMeta);
    else
        DuckRaceDialogHelper::TryShowJoinDialogAutomatically();
    OnCurrentEventChanged.Raise();
}

void DuckRaceEventService::StoreServerTry(const Info& info) {
    const int tryCount = GetTryCount(info.trycount());
    const bool isNewTry = !_currentMeta || _currentMeta->Id != _currentEvent->Id || _currentMeta->TryCount != tryCount;
    const bool isJustJoined = isNewTry && IsJoinPending();
    const int stepsWon = !isNewTry || isJustJoined ? _currentMeta->Progress : 0;
    if (isNewTry) {
        _currentMeta = std::make_shared<DuckRaceMetaEntity>();
        _currentMeta->Id = _currentEvent->Id;
        _currentMeta->TryCount = tryCount;
        // The ducks swim by this device's clock. If that is ahead of the server's, the race would be lost at once.
        _currentMeta->TryStartTime = isJustJoined ? ClampToInt(Now()) : info.time();
        _currentMeta->StartLevel = info.level();
        _currentMeta->Difficulty = ToDifficulty(GetDifficulty(info.trycount()));
        _currentMeta->MaxStep = info.maxstep();
        _currentMeta->StartMainLevel = info.startmainlevel();
        _currentMeta->StartClLevel = info.startcllevel();
    }
    // A server that missed the claim must not reopen the try, or its chest would be paid again.
    if (!_currentMeta->IsResultsSeen()) _currentMeta->State = info.state();
    if (_currentMeta->Sync == 0 || info.finishtime() != 0) _currentMeta->TryFinishTime = info.finishtime();
    // The server may not know the latest steps. Of those won before it answered the join, the last one doesn't count.
    const int keptSteps = isNewTry ? std::min(stepsWon, _currentMeta->LaneLength() - 1) : stepsWon;
    _currentMeta->Progress = std::max(info.progress(), keptSteps);
    if (keptSteps > info.progress()) _currentMeta->Sync = 1;
    DuckRaceOpponentDao::Instance().UpdateOpponents(_currentMeta->Id, _currentMeta->TryStartTime, info.opponents());
    SaveTry();
    if (isNewTry) Properties().UnsetKey(JoinNeededKey);
    // Another device has won the latest step. All that is known of its time is when the player last won a level.
    if (info.progress() > keptSteps)
        Properties().SetKey(LastStepTimeKey, std::to_string(Properties().LastLevelWonTime()));
}

void DuckRaceEventService::OnJoinSuccess(const Info& info) {
    UpdateInfoMeta(info);
    Properties().UnsetKey(JoinNeededKey);
    if (!_currentMeta) return;
    DuckRaceCommandHelper::TrySyncSetStateCommand();  // the steps that were won before the answer
    DuckRaceAnalyticsHelper::SendEventEnterAnalyticsData(info);
    DuckRaceBubbleProcessorService::SetShownRank(Progress().GetCurrentPlayerProgress().rank);
    DuckRaceDialogHelper::ShowOpponentsInInfoDialog();
}

void DuckRaceEventService::OnSetStateSuccess(int eventId) {
    if (!_currentMeta || _currentMeta->Id != eventId) return;
    _currentMeta->Sync = 0;
    SaveTry();
}

// ---- joining ----

void DuckRaceEventService::StartJoinFlow(UserFlowAction action) {
    if (!IsRemainingTimeLeft()) return;
    if (!ShouldShowTutorial()) return CheckNicknameAndJoin(action);
    DuckRaceDialogHelper::SkipNextHomeFlowState();
    DuckRaceDialogHelper::ShowTutorialDialog(
        action, [this] { CheckNicknameAndJoin(UserFlowAction::DuckRaceTutorialContinue); });
}

void DuckRaceEventService::CheckNicknameAndJoin(UserFlowAction action) {
    if (UserService::Instance().HasNickname()) return JoinCurrentEvent(action);
    UserFlowStatisticsService::Instance().CurrentAction = action;
    UserService::Instance().ShowNicknameDialog(NicknameTriggerReason,
                                               [this] { JoinCurrentEvent(UserFlowAction::DuckRaceSetNickname); });
}

void DuckRaceEventService::JoinCurrentEvent(UserFlowAction action) {
    if (!_currentEvent || IsTryActive()) return;  // things may have changed while a dialog was open
    // While the join is pending, nothing is reported. The server must know of a claim before it chooses the stage.
    DuckRaceCommandHelper::TrySyncSetStateCommand();
    Properties().SetKey(JoinNeededKey, "need");
    if (CurrentTryCount() == 0)
        Properties().SetKey(DueGiftEventIdKey, std::to_string(_currentEvent->Id));
    else
        Properties().UnsetKey(DueGiftEventIdKey);
    ClearAndStartTryWithoutData();
    DuckRaceCommandHelper::TrySendJoinCommand();
    DuckRaceDialogHelper::ShowInfoDialogAutomatically(action, {.didJustJoin = true});
}

/// The try runs at once against placeholder lanes. Its other columns are those of the try before until the server
/// answers.
void DuckRaceEventService::ClearAndStartTryWithoutData() {
    if (!_currentMeta) _currentMeta = std::make_shared<DuckRaceMetaEntity>();
    _currentMeta->Id = _currentEvent->Id;
    _currentMeta->MaxStep = AnnouncedTarget();
    _currentMeta->State = 0;
    _currentMeta->StartMainLevel = InventoryService::Instance().CurrentLevel();
    _currentMeta->StartClLevel = ChampionsLeagueEventService::Instance().CurrentStage();
    _currentMeta->Progress = 0;
    // First, so that a kill in between never leaves the new try with the opponents that have already finished.
    DuckRaceOpponentDao::Instance().ClearOpponents(_currentMeta->Id);
    SaveTry();
    Progress().StartSimulation(_currentEvent, _currentMeta);
}

bool DuckRaceEventService::IsJoinPending() const { return _currentMeta && Properties().HasKey(JoinNeededKey); }

bool DuckRaceEventService::ShouldShowJoinDialogAutomatically() const {
    return GetState() == WaitingForJoin && _currentEvent->SeenState != DuckRaceEventEntity::Seen;
}

void DuckRaceEventService::SetSeenState(int seenState) {
    if (_currentEvent && std::exchange(_currentEvent->SeenState, seenState) != seenState)
        DuckRaceEventDao::Instance().UpdateEntity(_currentEvent);
}

bool DuckRaceEventService::ShouldShowTutorial() const { return Properties().GetKey(DidShowTutorialKey, 0) == 0; }
void DuckRaceEventService::SetTutorialShown(bool isShown) {
    Properties().SetKey(DidShowTutorialKey, isShown ? "1" : "0");
}

bool DuckRaceEventService::IsWelcomeGiftDue() const {
    return _currentEvent && Properties().HasKey(DueGiftEventIdKey) &&
           Properties().GetKey(DueGiftEventIdKey, 0) == _currentEvent->Id;
}

void DuckRaceEventService::SetWelcomeGiftGiven() { Properties().UnsetKey(DueGiftEventIdKey); }

// ---- levels ----

void DuckRaceEventService::OnLevelStart() {
    StateAtLevelStart = GetState();
    Progress().UpdateLevelStartProgresses();
}

void DuckRaceEventService::OnLevelWon() {
    if (!CanIncreaseProgress()) return;
    _currentMeta->Sync = 1;
    if (_currentMeta->TryIncreaseProgress()) Properties().SetKey(LastStepTimeKey, std::to_string(Now()));
    SaveTry();
    Progress().Simulate();
    if (Progress().GetCurrentPlayerProgress().currentStep > Progress().GetPlayerProgressOnLevelStart().currentStep)
        DuckRaceDialogHelper::ShowProgressAtHome();
}

void DuckRaceEventService::AddLevelEndData(Json& json, bool isMainLevel) const {
    if (isMainLevel && IsTryActive(StateAtLevelStart)) json.Set("duck_race_event_id", GetEventId());
}

int DuckRaceEventService::LastStepTime() {
    // Levels won after the finish must not change the rank. Old saves know only the time of the last win.
    return Properties().GetKey(LastStepTimeKey, ClampToInt(Properties().LastLevelWonTime()));
}

bool DuckRaceEventService::ShouldShowEventWarning() const { return IsMainLevelSelected() && IsPlaying(); }

bool DuckRaceEventService::ShouldShowEventCharacterOnWarning() const {
    return IsMainLevelSelected() &&
           LevelDataService::Instance().LevelNo != PreferenceUtils::DuckRaceLastWarningShownLevel();
}

void DuckRaceEventService::UpdateLastWarningShownLevel() {
    if (IsEventActive() && IsMainLevelSelected())
        PreferenceUtils::SetDuckRaceLastWarningShownLevel(LevelDataService::Instance().LevelNo);
}

// ---- the result ----

void DuckRaceEventService::FinishCurrentEvent(int64_t finishTime) {
    if (!IsTryActive()) return;
    _currentMeta->Sync = 1;
    _currentMeta->TryFinishTime = int(finishTime);
    SaveTry();
    DuckRaceCommandHelper::TrySyncSetStateCommand();
    DuckRaceDialogHelper::TryShowInfoDialogAutomaticallyForResult();
    OnCurrentEventChanged.Raise();
}

void DuckRaceEventService::EndCurrentTry() {
    if (!IsTryActive()) return;
    _currentMeta->State = DuckRaceMetaEntity::StateResultsSeen;
    _currentMeta->Sync = 1;
    Properties().UnsetKey(JoinNeededKey);  // its time was over before the server answered
    SaveTry();
    DuckRaceCommandHelper::TrySyncSetStateCommand();
    if (GetState() == WaitingForJoin) DuckRaceDialogHelper::ShowJoinDialogAutomatically();
    OnCurrentEventChanged.Raise();
}

bool DuckRaceEventService::ShouldShowInfoDialogAutomaticallyForResult() const {
    return IsFinished() && (!IsRewardClaimShown() || ShouldForceRewardClaim());
}

bool DuckRaceEventService::ShouldForceRewardClaim() const {
    const auto running = DuckRaceEventDao::Instance().GetActiveEntry();
    return running && _currentEvent && running->Id != _currentEvent->Id;
}

std::shared_ptr<RewardData> DuckRaceEventService::GetRewards(int rank, int difficulty) {
    return MakeRewardContainer(RewardType::Chest, RewardDataUtils::GetDuckRaceRewards(rank - 1, difficulty));
}

bool DuckRaceEventService::IsRewardClaimable() const {
    return GetState() == PlayerFinished &&
           !GetRewards(Progress().GetCurrentPlayerProgress().rank, CurrentDifficulty())->Rewards.empty();
}

void DuckRaceEventService::SetRewardClaimed() {
    _currentMeta->RewardClaimed = 1;
    SaveTry();
}

void DuckRaceEventService::SetRewardClaimShown() {
    _lastShownInfoDialogRaceId = CurrentRaceId();
    Properties().SetKey(ShownRaceIdKey, std::to_string(_lastShownInfoDialogRaceId));
}

void DuckRaceEventService::OnEventClaimed(int rank) {
    if (ScopeManager::MainSceneScope()) MainSceneActionService::Instance().OnDuckRaceClaimed.Raise(rank);
}

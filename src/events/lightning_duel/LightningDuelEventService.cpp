/*
 * Runs the player's side of a duel, from paying and joining through scoring in levels to the claim
 * and its report to the server. `ProcessEventData` picks the current event and record, preferring
 * an unclaimed duel of a finished event to the running event, and derives the state from them. The
 * clock does not move that state, so code that depends on it calls `UpdateState` first. Changes
 * are written to the local record and marked `NeedSync`; the server's answers either clear that
 * mark or are merged into the record. The opponent service has to be set up from the same record,
 * since the result compares both scores.
 */
#include "events/lightning_duel/LightningDuelEventService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/platform/NetworkUtils.h"
#include "app/pool/Pooling.h"
#include "app/ui/Sorting.h"
#include "backend/channel/TessarBackendService.h"
#include "board/Level.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "data/database/StoredMessage.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/notifications/NotificationData.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/Numbers.h"
#include "event_ui/lightning_duel/LightningDuelFlowTasks.h"
#include "event_ui/lightning_duel/LightningDuelInfoDialog.h"
#include "event_ui/lightning_duel/LightningDuelJoinTutorial.h"
#include "event_ui/lightning_duel/LightningDuelResultDialog.h"
#include "event_ui/lightning_duel/level/LightningDuelLevelStartAnimation.h"
#include "event_ui/lightning_duel/level/LightningDuelLevelWinDisplay.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/lightning_duel/LightningDuelAnalyticsHelper.h"
#include "events/lightning_duel/LightningDuelCommands.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "events/lightning_duel/LightningDuelProgressService.h"
#include "events/schedule/EventEntries.h"
#include "protocol/LocalId.h"
#include "protocol/events/lightningDuelInfoMeta.pb.h"

using Meta = LightningDuelMetaEntity;

// Both keys store a `CurrentDuelId`, so the result is reported and its dialog opened by itself
// once per try, also across restarts.
static constexpr const char* ResultAnalyticsKey = "last_lightning_duel_result_analytics_send_duel_id";
static constexpr const char* ResultDialogKey = "last_lightning_duel_result_dialog_shown_duel_id";
/// The coins that were paid for a duel that has not started yet.
static constexpr const char* PaidJoinPriceKey = "lightning_duel_paid_join_price";
static constexpr int SyncAccepted = 0, AlreadyClaimedError = 2;
static constexpr FlowTaskSearch WaitingTasks{.active = true, .upcoming = true};

static LightningDuelEventDao& Schedule() { return LightningDuelEventDao::Instance(); }
static LightningDuelMetaDao& Records() { return LightningDuelMetaDao::Instance(); }
static LightningDuelOpponentService& Opponent() { return LightningDuelOpponentService::Instance(); }
static UserPropertiesDao& Properties() { return UserPropertiesDao::Instance(); }
static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }
static void Log(const std::string& line) { LogManager::LogInfo(LogTag::LightningDuel, line); }
static void Warn(const std::string& line) { LogManager::LogWarning(LogTag::LightningDuel, line); }

// The stored ids are loaded first, because `ProcessEventData` can already report a result and ask
// for its dialog, and both steps compare against them.
void LightningDuelEventService::Initialize() {
    _lastResultAnalyticsDuelId = Properties().GetKey(ResultAnalyticsKey, 0);
    _lastResultDialogDuelId = Properties().GetKey(ResultDialogKey, 0);
    ProcessEventData();
}

void LightningDuelEventService::OnMainSceneInitialize() {
    // A stored price without an open request belongs to a join that was cut short. While a request
    // is open, its answer settles the price; a refund here would return coins for a join that may
    // still succeed.
    if (!_isJoinRequestOpen) RefundUnusedJoinPrice();
    UpdateState();
    TryShowDialogsAutomatically();
}

// Drops everything that belongs to the previous user before loading again. The state is set
// directly, since `SetState` does nothing below the minimum level and would leave the old value.
// The event is raised at the end even if the new state equals the old one, because the data behind
// it has changed.
void LightningDuelEventService::OnUserChanged() {
    _currentEvent = nullptr;
    _currentMeta = nullptr;
    _state = State::NotAvailable;
    Opponent().Reset();
    Initialize();
    OnEventStateChanged.Raise();
}

void LightningDuelEventService::UpdateNotifications() {
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::LightningDuel);
    NotificationService::Instance().SetLightningDuelNotifications();
}

// ---- state ----

bool LightningDuelEventService::IsAvailable() { return InventoryService::Instance().CurrentLevel() >= MinLevel; }

// Below the minimum level the stored state stays as it is, and `GetState` reports `NotAvailable`
// anyway. Listeners hear of real changes only, so repeated calls with the same state are harmless
// to them.
void LightningDuelEventService::SetState(State state) {
    if (!IsAvailable()) return;
    const State previous = std::exchange(_state, state);
    Log(Format("Service state updated: {0} -> {1}", EnumName(previous), EnumName(state)));
    if (state != previous) OnEventStateChanged.Raise();
}

// Compares the state with the clock and the record, and makes at most one transition per call. The
// end of the hour leads to the claim, and a claimed duel leads back to joining if the event has at
// least 3601 seconds left, otherwise to `NotAvailable`.
LightningDuelEventService::State LightningDuelEventService::UpdateState() {
    const State state = GetState();
    // Without an opponent the remaining time is 0, so a playing state that has lost its opponent
    // also counts as over.
    const bool isHourOver = state == State::Playing && Opponent().RemainingTime() <= 0;
    if (state == State::WaitingForJoin && !HasTimeToJoin()) {
        SetState(State::NotAvailable);
    } else if (isHourOver && !IsClaimed()) {
        SetState(State::WaitingForClaim);
    } else if ((isHourOver || state == State::WaitingForClaim) && IsClaimed()) {
        SetState(HasTimeToJoin() ? State::WaitingForJoin : State::NotAvailable);
        // The opponent's data is released only after the claim, since the result is calculated
        // from it until then.
        Opponent().Reset();
    } else if (state == State::WaitingForClaim && RemainingTime() > 0 && Opponent().RemainingTime() > 0) {
        SetState(State::Playing);  // the device's clock was past the end for a while
    }
    return GetState();
}

int LightningDuelEventService::CurrentProgress() const {
    const State state = GetState();
    return _currentMeta && (state == State::Playing || state == State::WaitingForClaim) ? _currentMeta->Progress : 0;
}

// Joins the last three digits of the event's id with the try: event 12345 in its second try gives
// 345 * 1000 + 2 = 345002. The result is 0 without a record, which is also the default of the
// stored ids.
int LightningDuelEventService::CurrentDuelId() const {
    return _currentMeta ? ClampToInt(int64_t(_currentMeta->Id % 1000) * 1000 + _currentMeta->TryCount) : 0;
}

int64_t LightningDuelEventService::RemainingTime() const {
    return _currentEvent ? _currentEvent->FinishTime - Now() : 0;
}

// A tie is no win: 30 against 30 pays nothing, 31 against 30 does. Once the duel is claimed this
// turns false, so it has to be asked before the record is marked.
bool LightningDuelEventService::IsRewardClaimable() const {
    return GetState() == State::WaitingForClaim && !IsClaimed() &&
           CurrentProgress() > Opponent().CalculateCurrentProgress();
}

bool LightningDuelEventService::ShouldForceRewardClaim() const {
    const auto running = Schedule().GetActiveEntry();
    return running && _currentEvent && running->Id != _currentEvent->Id;
}

std::shared_ptr<LightningDuelEventEntity> LightningDuelEventService::GetUpcomingEventEntry() const {
    return Schedule().GetUpcomingEntry();
}

// Returns early for unchanged scores to spare a database write. The record is not marked for sync,
// as these values are not among those compared with the server's answer.
void LightningDuelEventService::SetLastSeenProgress(int player, int opponent) {
    if (!_currentMeta || (LastSeenPlayerProgress() == player && LastSeenOpponentProgress() == opponent)) return;
    _currentMeta->LastSeenPlayerProgress = player;
    _currentMeta->LastSeenOpponentProgress = opponent;
    Records().UpdateEntity(_currentMeta);
}

// ---- which event is current ----

void LightningDuelEventService::ProcessEventData() {
    // An unclaimed duel of a finished event goes first, so its reward is not lost when the next
    // event begins. The active event is looked at only if there is no such duel.
    if (!TryProcessLatestExpiredEvent()) TryProcessActiveEvent();
}

// Returns true only if it has made a finished event current. In each other case it changes neither
// the current event nor the record, and the caller goes on with the active event.
bool LightningDuelEventService::TryProcessLatestExpiredEvent() {
    const auto meta = Records().GetLatestJoinedEntry();
    if (!meta) return false;
    const auto event = Schedule().FindByPrimaryKey(meta->Id);
    if (!event) {
        LogManager::LogError(
            LogTag::LightningDuel,
            Format("Event entry for latest expired meta entry is null! Can not claim event. Event id: {0}", meta->Id));
        return false;
    }
    // This is the end of the event, not of the duel. A duel whose hour is over while its event
    // still runs is handled by `ProcessActiveMeta`.
    if (Now() < event->FinishTime) {
        Log("There are no expired Lightning Duel events exist.");
        return false;
    }
    // Without a readable opponent there is no score to compare with, so the duel can not be
    // brought to its claim.
    if (!Opponent().Initialize(*meta)) return false;
    Log(Format("Expired Lightning Duel event exist, will try to claim rewards. Event data: {0}", event->ToString()));
    // Event and record are set before the state, because `SetState` raises an event whose
    // listeners may read them.
    _currentEvent = event;
    _currentMeta = meta;
    SetState(State::WaitingForClaim);
    OnCurrentEventChanged.Raise();
    OnCurrentMetaChanged.Raise();
    TryShowDialogsAutomatically();
    return true;
}

void LightningDuelEventService::TryProcessActiveEvent() {
    _currentEvent = Schedule().GetActiveEntry();
    if (!_currentEvent) return;
    _currentMeta = Records().FindByPrimaryKey(_currentEvent->Id);
    if (_currentMeta) {
        ProcessActiveMeta();
        OnCurrentMetaChanged.Raise();
    } else {
        // No local record exists, for example on a new device. The server's answer is stored by
        // `OnEventMetaReceived`, which runs `ProcessEventData` again and then finds a record here.
        TessarBackendService::Instance().Send(std::make_shared<GetLightningDuelInfoCommand>(_currentEvent->Id));
    }
    OnCurrentEventChanged.Raise();
    TryShowDialogsAutomatically();
}

// Derives the state from the record of the running event: playing within the hour, waiting for the
// claim after it, and otherwise ready to join. An empty opponent means that the player has not
// joined. If too little time is left for that, the event is dropped.
void LightningDuelEventService::ProcessActiveMeta() {
    const bool hasOpponent = Opponent().Initialize(*_currentMeta);
    if (hasOpponent && Now() < _currentMeta->FinishTime) return SetState(State::Playing);
    if (hasOpponent && !IsClaimed()) return SetState(State::WaitingForClaim);
    Opponent().Reset();
    // An opponent at this point means that the duel is over and claimed, as the two checks above
    // have returned for the other cases.
    if (hasOpponent || HasTimeToJoin()) return SetState(State::WaitingForJoin);
    _currentEvent = nullptr;
    _currentMeta = nullptr;
    SetState(State::NotAvailable);
}

// ---- joining ----

bool LightningDuelEventService::TrySpendCoinsForEventJoin() {
    // The price depends on the tries so far: 0 coins for the first, 500 for each later one. It is
    // read once, so that the amount taken, noted and reported is the same.
    InventoryService& inventory = InventoryService::Instance();
    const int price = CurrentJoinPrice();
    const auto pay = [&] {
        // Coins and note change together, so that coins which have left the inventory can be found
        // again for a refund. A free join notes 0, which the refund ignores.
        return inventory.ChangeTogether([&] {
            if (!inventory.TrySpendItemAmount(InventoryType::Coin, price)) return false;
            Properties().SetKey(PaidJoinPriceKey, std::to_string(price));
            return true;
        });
    };
    return InventoryChangedData::ChangeAndReport(InventoryChangedData::LightningDuelJoin,
                                                 LevelStatistics::GetInventoryItemName(InventoryType::Coin),
                                                 Format("-{0}", price), pay);
}

// Gives back the noted price. The note is removed through `markClaimed` as part of the payout, so
// a second call finds no price and returns.
void LightningDuelEventService::RefundUnusedJoinPrice() {
    const int price = Properties().GetKey(PaidJoinPriceKey, 0);
    if (price <= 0) return;
    RewardGiver::GiveItems({{InventoryType::Coin, price}},
                           {.reason = InventoryChangedData::LightningDuelRefund,
                            .markClaimed = [] { Properties().UnsetKey(PaidJoinPriceKey); },
                            .holdBack = false});
}

// The answer is handled in one place for success and failure. The flag and the price are settled
// before `onResponse` runs, so the caller can already start another join from there.
void LightningDuelEventService::SendJoinCommand(std::function<void(int)> onResponse) {
    const auto finish = [this, onResponse = std::move(onResponse)](int status) {
        _isJoinRequestOpen = false;
        if (status != 0) {
            RefundUnusedJoinPrice();
        } else {
            // The duel has started, so the price is used up. If the note stayed, the next visit of
            // the home scene would refund it.
            Properties().UnsetKey(PaidJoinPriceKey);
            if (_currentMeta) LightningDuelAnalyticsHelper::SendEventEnterAnalyticsData(*_currentMeta);
        }
        if (onResponse) onResponse(status);
    };
    // Without an event nothing is sent, but `finish` still runs, so coins already paid return and
    // the caller gets its answer.
    if (!_currentEvent) return finish(Command::ResultConnectionFailure);
    // Set before sending, so that an answer which arrives at once is not followed by a flag that
    // stays true.
    _isJoinRequestOpen = true;
    TessarBackendService::Instance().Send(
        std::make_shared<JoinLightningDuelCommand>(_currentEvent->Id, InventoryService::Instance().CurrentLevel(),
                                                   ChampionsLeagueEventService::Instance().CurrentStage(), finish));
}

// ---- levels ----

void LightningDuelEventService::PreparePools() {
    if (IsInPlayingState()) GamePlayPoolingService::Instance().InitializeLightningDuelTemplates();
}

void LightningDuelEventService::OnLevelStart() {
    // The hour may have ended since the last update, so the state is refreshed before the level
    // starts to count.
    if (UpdateState() == State::Playing) LightningDuelProgressService::Instance().Initialize();
}

Routine LightningDuelEventService::TryPlayPretutorialAnimation(LevelStartReason reason) {
    if (!IsInPlayingState()) co_return;
    // On a repeated level the face-off is skipped, so the boosters have to be placed here
    // directly.
    if (reason == LevelStartReason::TryAgain || reason == LevelStartReason::Restart)
        SpecialItemBoosterService::Instance().PopulateLevelStartBoosters();
    else
        co_await LightningDuelLevelStartAnimation::Create().PlayLevelStartAnimation();
}

bool LightningDuelEventService::ShouldShowEventWarning() const {
    return IsInPlayingState() && Opponent().RemainingTime() > 0 &&
           LightningDuelProgressService::Instance().Progress > 0;
}

// Can be called several times per level, since it adds only what came after the last call. If the
// first call sees a score of 12, it adds 12 and stores it; when the remaining magnets raise the
// score to 15, the next call adds 3. Nothing is added once the hour is over.
void LightningDuelEventService::AddEventProgress() {
    if (UpdateState() != State::Playing || !_currentMeta) return;
    LightningDuelProgressService& level = LightningDuelProgressService::Instance();
    const int gained = level.Progress - std::exchange(level.StoredProgress, level.Progress);
    if (gained <= 0) return;
    // The mark is saved together with the score, so `TryAddSetProgressCommand` can still send it
    // later if the game closes now.
    _currentMeta->Sync = SyncState::NeedSync;
    _currentMeta->Progress = ClampToInt(int64_t(_currentMeta->Progress) + gained);
    Records().UpdateEntity(_currentMeta);
    // Replaces the task of the first call.
    std::make_shared<LightningDuelProgressFlowTask>(level.Progress)->Register({.checkAlreadyCompleted = true});
}

void LightningDuelEventService::AddLevelEndData(Json& json, bool isMainLevel) const {
    if (isMainLevel && IsInPlayingState())
        json.Set("lightning_duel_score", LightningDuelProgressService::Instance().Progress);
}

void LightningDuelEventService::OnLevelWinDialogAnimation() {
    if (UpdateState() == State::Playing) LightningDuelLevelWinDisplay::Create();
}

// ---- dialogs ----

void LightningDuelEventService::ShowInfoDialog() {
    if (GetState() != State::WaitingForJoin && !IsInPlayingState()) return;
    OpenDialog<LightningDuelInfoDialog>();
    // Opening the dialog marks the event as seen, and that keeps it from opening by itself again.
    // The early return spares a second write.
    if (!_currentEvent || _currentEvent->SeenState == IndicatorState::Seen) return;
    _currentEvent->SeenState = IndicatorState::Seen;
    Schedule().UpdateEntity(_currentEvent);
}

// Sends the current record and decides by the answer. A call during an open request only replaces
// the stored callbacks, so a single request is under way and the callbacks of the earlier call do
// not run.
void LightningDuelEventService::CheckResult(Callback<> show, Callback<> onFail) {
    if (!_currentMeta) return onFail();
    const bool isRequestOpen = bool(_resultCheck);
    _resultCheck = ResultCheck{std::move(show), std::move(onFail)};
    if (isRequestOpen) return;
    const auto onResponse = [this](int status) {
        // Emptied before any callback runs, so that a callback can start a new check with a
        // request of its own.
        const ResultCheck check = std::exchange(_resultCheck, std::nullopt).value_or(ResultCheck());
        if (status != Command::ResultSuccess) return check.onFail();
        if (UpdateState() == State::WaitingForClaim) return check.show();
        // The duel no longer waits for its claim, for example because another device has claimed
        // it, so a newer event may take its place.
        TryProcessEventDataAfterRewardClaim();
    };
    TessarBackendService::Instance().Send(
        std::make_shared<SyncLightningDuelProgressCommand>(*_currentMeta, onResponse));
}

void LightningDuelEventService::ShowResultDialog() {
    // Refreshed again, since time may have passed between the check and the opening of the dialog.
    if (UpdateState() != State::WaitingForClaim) return;
    OpenDialog<LightningDuelResultDialog>();
    ProcessEventData();
}

void LightningDuelEventService::ShowTutorialDialog(bool keepPreviousDialog, std::function<void()> onContinue) {
    auto* const dialog = DialogService::Instance().CreateDialog<LightningDuelTutorialDialog>();
    dialog->Initialize(std::move(onContinue));
    dialog->Show({.overlay = keepPreviousDialog, .modalAlpha = BaseEventTutorialDialog::BackdropAlpha});
}

void LightningDuelEventService::TryShowDialogsAutomatically() {
    if (GetState() == State::WaitingForClaim)
        TrySendResultAnalyticsAndShowResultDialog();
    else
        TryShowInfoDialogAutomatically(false);
}

// `ignoreSeenState` lets the dialog open again for an event already seen. The task is registered
// once among the active and upcoming ones, so repeated calls do not queue it twice.
void LightningDuelEventService::TryShowInfoDialogAutomatically(bool ignoreSeenState) {
    if (GetState() != State::WaitingForJoin || !_currentEvent) return;
    if (!ignoreSeenState && _currentEvent->SeenState == IndicatorState::Seen) return;
    if (!std::make_shared<LightningDuelShowInfoDialogFlowTask>()->RegisterOnce(WaitingTasks))
        Warn("Tried to register duplicate lightning duel event info dialog flow task!");
}

// The dialog opens by itself once per duel. If a newer event is already running, it opens again
// each time this is asked, because the unclaimed duel keeps that event from becoming current.
bool LightningDuelEventService::ShouldShowResultDialogAutomatically() const {
    return GetState() == State::WaitingForClaim && NetworkUtils::IsThereConnection() &&
           (_lastResultDialogDuelId != CurrentDuelId() || ShouldForceRewardClaim());
}

void LightningDuelEventService::TrySendResultAnalyticsAndShowResultDialog() {
    // Reported before the checks below, so the result is sent also without a connection or after
    // the dialog has been shown.
    TrySendResultAnalytics();
    if (!ShouldShowResultDialogAutomatically()) return;
    CheckResult([] {
        if (!std::make_shared<LightningDuelShowResultDialogFlowTask>()->RegisterOnce(WaitingTasks))
            Warn("Tried to register duplicate lightning duel event result dialog flow task!");
    });
}

void LightningDuelEventService::SetResultDialogShown() {
    _lastResultDialogDuelId = CurrentDuelId();
    Properties().SetKey(ResultDialogKey, std::to_string(_lastResultDialogDuelId));
}

// ---- the result ----

void LightningDuelEventService::TrySendResultAnalytics() {
    // The id is stored before the report goes out, so later calls for the same try return here.
    if (!_currentMeta || _lastResultAnalyticsDuelId == CurrentDuelId()) return;
    _lastResultAnalyticsDuelId = CurrentDuelId();
    Properties().SetKey(ResultAnalyticsKey, std::to_string(_lastResultAnalyticsDuelId));
    LightningDuelAnalyticsHelper::SendEventResultAnalyticsData(*_currentMeta);
}

// The order matters: the win is judged while the record is unclaimed and the opponent is loaded,
// then the record is closed, then it is sent, and `UpdateState` comes last because it resets the
// opponent. A second call finds the duel claimed and returns false.
bool LightningDuelEventService::OnResultFlowCompleted() {
    if (GetState() != State::WaitingForClaim || IsClaimed()) return false;
    const auto markClaimed = [this] {
        _currentMeta->State = Meta::StateClaimed;
        _currentMeta->Sync = SyncState::NeedSync;
        Records().UpdateEntity(_currentMeta);
    };
    if (IsRewardClaimable()) {
        // The record is closed through `markClaimed` as part of the payout, so the coins and the
        // claim belong together.
        RewardGiver::GiveItems({{InventoryType::Coin, WinReward}},
                               {.reason = InventoryChangedData::LightningDuelReward, .markClaimed = markClaimed});
        LightningDuelAnalyticsHelper::SendEventRewardClaimAnalyticsData(*_currentMeta, WinReward);
    } else {
        // A lost or tied duel is closed as well, without coins; otherwise it would stay current
        // and block the next event.
        markClaimed();
    }
    TessarBackendService::Instance().Send(std::make_shared<SyncLightningDuelProgressCommand>(*_currentMeta));
    UpdateState();
    return true;
}

void LightningDuelEventService::TryProcessEventDataAfterRewardClaim() {
    if (ShouldForceRewardClaim()) ProcessEventData();
}

// ---- the backend ----

void LightningDuelEventService::TryAddSetProgressCommand(CommandList& commands) {
    // Sends only unconfirmed changes, and only while the event runs. The claim of a finished event
    // is sent directly by `OnResultFlowCompleted`.
    if (_currentMeta && RemainingTime() > 0 && _currentMeta->Sync == SyncState::NeedSync)
        commands.push_back(std::make_shared<SyncLightningDuelProgressCommand>(*_currentMeta));
}

void LightningDuelEventService::OnEntriesReceived(const Entries& entries) {
    HandOver(entries, *this, &LightningDuelEventService::OnEventListReceived);
}

void LightningDuelEventService::OnEventListReceived(const EventList<LightningDuelEventEntity>& events) {
    // The schedule is stored first, because `ProcessEventData` reads the events from there.
    Schedule().UpdateEntities(events);
    ProcessEventData();
    UpdateNotifications();
}

void LightningDuelEventService::AddInfoCommand(CommandList& commands) const {
    if (_currentEvent) commands.push_back(std::make_shared<GetLightningDuelInfoCommand>(_currentEvent->Id));
}

// Builds a new record from the server's answer and merges it with the local one if both describe
// the same try. With another try count, the server's record replaces the local one entirely.
void LightningDuelEventService::OnEventMetaReceived(const Messages::LightningDuelInfoMeta& info) {
    const auto meta = std::make_shared<Meta>();
    meta->Id = Protocol::LocalId(info.eventid());
    meta->OpponentData = info.has_opponent() ? StoredMessage::Write(info.opponent()) : "";
    meta->TryCount = info.trycount();
    meta->StartTime = info.starttime();
    // The end is derived from the start: 1000 gives 4600. The sum is taken in 64 bits and clamped,
    // so a large start can not overflow.
    meta->FinishTime = ClampToInt(int64_t(info.starttime()) + VersusDurationInSeconds);
    meta->Progress = info.progress();
    meta->State = info.state();
    meta->StartLevel = info.startlevel();
    meta->StartRound = info.startround();
    if (const auto known = Records().FindByPrimaryKey(meta->Id); known && known->TryCount == meta->TryCount) {
        // The server's times belong to another clock than the one by which this device has joined.
        meta->StartTime = known->StartTime;
        meta->FinishTime = known->FinishTime;
        // A server that missed the latest score or the claim must not undo them.
        meta->Progress = std::max(known->Progress, info.progress());
        // Works because the states are ordered. Local score 40 and claimed against a server with
        // 25 and playing gives 40 and claimed, marked `NeedSync` so that the server catches up.
        meta->State = std::max(known->State, info.state());
        if (meta->Progress != info.progress() || meta->State != info.state()) meta->Sync = SyncState::NeedSync;
    }
    Records().InsertOrUpdateEntity(meta);
    ProcessEventData();
    UpdateNotifications();
}

void LightningDuelEventService::OnProgressSynced(const Meta& sent, int status) {
    const auto meta = Records().FindByPrimaryKey(sent.Id);
    // The answer belongs to an earlier try if the player has joined again meanwhile; it must not
    // touch the new duel.
    if (!meta || meta->TryCount != sent.TryCount) return;
    // If the score went from 20 to 25 while the command was under way, the server has confirmed
    // only 20. The mark then stays, and the 25 are sent later.
    const bool isUnchanged = meta->Progress == sent.Progress && meta->State == sent.State;
    // A claim on another device closes the duel here too, even if the local record has changed
    // since.
    if (status == AlreadyClaimedError)
        meta->State = Meta::StateClaimed;
    else if (status != SyncAccepted || !isUnchanged)
        return;
    meta->Sync = SyncState::Synced;
    Records().UpdateEntity(meta);
    // Keeps the service on the record just saved, so `IsClaimed` and the next sync see the new
    // values.
    if (_currentMeta && _currentMeta->Id == meta->Id) _currentMeta = meta;
}

/*
 * Runs the current marathon: it picks the active event, keeps the player's record, pays for
 * completed steps and syncs with the server. A win goes from the level's score through Progress,
 * which stores the record together with the rewards, then to the sync command and to a flow task
 * for the home scene. Rewards that need the player wait in MarathonPendingRewards until claimed.
 * _notShownYet describes the gain not yet shown. OnLevelStart must precede OnLevelWon, since it
 * fixes the score multiplier.
 */
#include "events/marathon/MarathonEventService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/UserFlowStatisticsService.h"
#include "analytics/events/EconomyEvents.h"
#include "analytics/events/LiveEventEvents.h"
#include "app/flow/FlowTaskService.h"
#include "app/pool/Pooling.h"
#include "backend/channel/TessarBackendService.h"
#include "board/Level.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/notifications/NotificationData.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/Numbers.h"
#include "event_ui/marathon/MarathonFlowTasks.h"
#include "event_ui/marathon/MarathonInfoDialog.h"
#include "events/marathon/MarathonCommands.h"
#include "events/marathon/MarathonEventScoreService.h"
#include "events/schedule/EventEntries.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"

using Pending = MarathonPendingRewards;

/// The marathon whose record the server has not confirmed. Without it, another device would win the same steps again.
static constexpr const char* UnsentEventIdKey = "mr_unsent_event_id";

static UserPropertiesDao& Properties() { return UserPropertiesDao::Instance(); }
static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }
static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Marathon, line); }
static void RequestInfo(int eventId) {
    TessarBackendService::Instance().Send(std::make_shared<GetMarathonInfoCommand>(eventId));
}
/// The show of the last win waits for the home scene.
static bool IsProgressTaskWaiting() {
    // The task with zeros is only something to search with and is never registered.
    return FlowTaskService::Instance().Contains(FlowTaskLaneType::MainScene, MarathonProgressFlowTask(0, 0, 0),
                                                {.active = true, .upcoming = true});
}

// ---- which event runs ----

void MarathonEventService::Initialize() {
    _currentEvent = MarathonEventDao::Instance().GetActiveEntry();
    // The server is asked here only if the record was just created; otherwise the stored one
    // serves until another request is sent.
    if (LoadRecord()) RequestInfo(_currentEvent->Id);
    ResetProgressCache();
}

void MarathonEventService::OnUserChanged() {
    Initialize();
    OnCurrentEventChanged.Raise();
}

// Returns true only if it had to create a record. Afterwards _currentMeta is set exactly when
// _currentEvent is, and other methods rely on this when they use it without a check.
bool MarathonEventService::LoadRecord() {
    _currentMeta = _currentEvent ? MarathonMetaDao::Instance().FindByPrimaryKey(_currentEvent->Id) : nullptr;
    if (!_currentEvent || _currentMeta) return false;
    // Starts at step 0 and progress 0, so that a valid answer from the server can replace it.
    _currentMeta = std::make_shared<MarathonMetaEntity>(_currentEvent->Id, int(Now()), 0, 0, 0, 0);
    MarathonMetaDao::Instance().InsertEntity(_currentMeta);
    return true;
}

void MarathonEventService::OnEntriesReceived(const Entries& entries) {
    HandOver(entries, *this, &MarathonEventService::OnEventListReceived);
}

void MarathonEventService::OnEventListReceived(const EventList<MarathonEventEntity>& events) {
    // The table must be updated first, because GetActiveEntry chooses from it.
    MarathonEventDao::Instance().UpdateEntities(events);
    const auto previous = std::exchange(_currentEvent, MarathonEventDao::Instance().GetActiveEntry());
    // Going from none to 12, from 12 to 13 or from 12 to none is a change; 12 again is not. If the
    // first test finds both present or both absent, a present previous event means that the
    // current one can be read.
    if (bool(_currentEvent) != bool(previous) || (previous && previous->Id != _currentEvent->Id)) {
        // Has to come before NotifyEventChanged, which fills the cache from the new record.
        LoadRecord();
        if (_currentEvent) {
            Log(Format("New marathon event received. EventId: {0}", _currentEvent->Id));
            RequestInfo(_currentEvent->Id);
        }
        NotifyEventChanged();
    }
    // Runs even for the same event, as its times may have moved. The old notifications are cleared
    // first so that they don't stay beside the new ones.
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::DarovaVodorur);
    NotificationService::Instance().SetMarathonNotifications();
}

void MarathonEventService::AddInfoCommand(CommandList& commands) const {
    if (_currentEvent) commands.push_back(std::make_shared<GetMarathonInfoCommand>(_currentEvent->Id));
}

// Takes an answer over only if it isn't behind the local record, comparing the step first. With a
// local step 3 and progress 10, an answer of 4 and 0 is taken, while 3 and 4 or 2 and 90 are
// dropped.
void MarathonEventService::OnInfoMetaReceived(const MarathonMetaEntity& info) {
    // The event may have changed while the request was on its way.
    if (!_currentEvent || info.Id != _currentEvent->Id) return;
    Log("Marathon info meta received: " + info.ToString());
    // An answer that a win has overtaken would make its steps pay a second time.
    if (std::tie(info.Step, info.Progress) >= std::tie(_currentMeta->Step, _currentMeta->Progress)) {
        _currentMeta->Step = info.Step;
        _currentMeta->Progress = info.Progress;
        // The later end wins, so double time gained here isn't cut short by an older answer.
        _currentMeta->MultiplierTime = std::max(_currentMeta->MultiplierTime, info.MultiplierTime);
        MarathonMetaDao::Instance().UpdateEntity(_currentMeta);
        NotifyEventChanged();
    }
    TryShowEventDialogAutomatically();
}

void MarathonEventService::NotifyEventChanged() {
    ResetProgressCache();
    OnCurrentEventChanged.Raise();
}

void MarathonEventService::ResetProgressCache() {
    // Replaces the whole cache, which also clears the gained progress, the delayed coins and the
    // completed flag.
    _notShownYet = {.startStep = CurrentStep(), .startProgress = CurrentProgress()};
    // Must follow the line above: the multiplier depends on IsPlaying, which reads the completed
    // flag. Set any earlier, it would still see a finished marathon as playing.
    _notShownYet.scoreMultiplier = GetCurrentScoreMultiplier();
}

void MarathonEventService::OnMainSceneInitialize() {
    TryShowEventDialogAutomatically();
    // Pending rewards are stored, so they can come from an earlier session or an earlier marathon.
    if (!Pending::All().empty()) std::make_shared<MarathonPendingRewardFlowTask>()->Register();
    // Takes the coins out of the cache, so that another visit to the home scene doesn't add them
    // again.
    const int coins = std::exchange(_notShownYet.delayedCoins, 0);
    if (_notShownYet.gainedProgress == 0) return;
    if (IsPlaying() && IsProgressTaskWaiting())
        return MainSceneUI::Instance().Panels->TopPanel->CoinPanel->AddDelayedCoins(coins);
    // It has ended since the win, or a full sync has dropped the show, so no reward will fly to the counters.
    LifeService::Instance().ClearIncomingUnlimitedLives();
    InboxService::Instance().ClearDelayedInboxLives();
    InboxService::Instance().UpdateInboxCount();
    NotifyEventChanged();
}

// ---- queries ----

bool MarathonEventService::IsPlaying() const {
    if (!_currentEvent || InventoryService::Instance().CurrentLevel() < MinLevel) return false;
    // A completed marathon goes on playing until the cache is reset, which leaves time to show the
    // last win.
    if (AreAllStepsCompleted() && !_notShownYet.isEventCompleted) return false;
    // Both ends belong to the event: from 100 to 200, it still plays at 200 but not at 201.
    return Now() >= _currentEvent->StartTime && Now() <= _currentEvent->FinishTime;
}

// Falls below zero after the finish; 0 also stands for no event.
int64_t MarathonEventService::RemainingTime() const { return _currentEvent ? _currentEvent->FinishTime - Now() : 0; }

// The position after the last step is a normal input here, reached once the marathon is completed,
// and gives null.
static const MarathonEventStep* StepOf(const MarathonEventEntity* event, int position) {
    if (!event || position < 0 || position >= event->GetTotalStepCount()) return nullptr;
    return &event->EventData->Steps[size_t(position)];
}

const MarathonEventStep* MarathonEventService::FindStep(int position) const {
    return StepOf(_currentEvent.get(), position);
}

int MarathonEventService::GetStepTarget(int position) const {
    const MarathonEventStep* const step = FindStep(position);
    return step ? step->Target : 0;
}

MarathonEventService::Reward MarathonEventService::GetStepReward(int position) const {
    const MarathonEventStep* const step = FindStep(position);
    return step ? step->Reward : nullptr;
}

EventList<MarathonEventEntity> MarathonEventService::GetUpcomingMarathonEvents() const {
    return MarathonEventDao::Instance().GetUpcomingEntries();
}

// ---- levels ----

bool MarathonEventService::DoesLevelCount() const {
    // The session is checked before Level is used, since there is no level to ask outside one.
    return IsPlaying() && ScopeManager::IsLevelSessionExists() &&
           _currentEvent->EventData->Type == MarathonEventType::YellowCube &&
           Level::Instance().DoesMatchTypeExistInLevel(MatchType::Yellow);
}

void MarathonEventService::PreparePools() {
    if (IsPlaying()) GamePlayPoolingService::Instance().InitializeMarathonEventTemplates();
}

void MarathonEventService::OnLevelStart() {
    // Fixes the multiplier for the whole level, so double time that runs out during play still
    // doubles the win.
    ResetProgressCache();
    if (DoesLevelCount()) MarathonEventScoreService::Instance().Initialize();
}

int MarathonEventService::LevelScore() const {
    // Without a score service the score is 0.
    const MarathonEventScoreService* const score = MarathonEventScoreService::Find();
    return score ? score->Score() : 0;
}

bool MarathonEventService::AreThereEnoughProgressForNextStep() const {
    return ScopeManager::IsLevelSessionExists() &&
           int64_t(CurrentProgress()) + LevelScore() >= GetStepTarget(CurrentStep());
}

void MarathonEventService::OnLevelWon() {
    if (!DoesLevelCount()) return;
    // Must run before LevelScore is read below, or the leftover moves and special items would be
    // missing.
    MarathonEventScoreService::Instance().CalculateSkippedScore();
    // A score of 30 with multiplier 2 gains 60. If the marathon wasn't playing when the multiplier
    // was cached, that is 0 and the win gains nothing.
    const int gained = _notShownYet.gainedProgress = ClampToInt(int64_t(LevelScore()) * _notShownYet.scoreMultiplier);
    if (gained < 1) return;
    Progress(gained);
    // Follows Progress because the command copies the record as it stands now.
    SendSyncProgressCommand();
    std::make_shared<MarathonProgressFlowTask>(_currentEvent->Id, gained, _notShownYet.scoreMultiplier)
        ->Register({.checkAlreadyCompleted = true});
    Log(Format("Gained progress amount: {0} Current step: {1}", gained, CurrentStep()));
}

void MarathonEventService::AddLevelEndData(Json& json, bool isMainLevel) const {
    if (isMainLevel && IsPlaying()) json.Set("darovavodorur_cube_collected", LastGainedProgress());
}

void MarathonEventService::SendSyncProgressCommand() const {
    // The mark is set before sending, so it remains if the send fails and a later call to
    // TryAddSyncProgressCommand can try again.
    Properties().SetKey(UnsentEventIdKey, std::to_string(_currentMeta->Id));
    CommandList commands;
    TryAddSyncProgressCommand(commands);
    TessarBackendService::Instance().Send(std::move(commands));
}

void MarathonEventService::TryAddSyncProgressCommand(CommandList& commands) const {
    if (!_currentMeta || !Properties().HasKey(UnsentEventIdKey)) return;
    const MarathonMetaEntity& meta = *_currentMeta;
    // A mark left by another marathon adds nothing, as only the current record is at hand. The
    // command holds the full record, so one success also covers earlier failed sends.
    if (Properties().GetKey(UnsentEventIdKey, 0) == meta.Id)
        commands.push_back(
            std::make_shared<SyncMarathonProgressCommand>(meta.Id, meta.Step, meta.Progress, meta.MultiplierTime));
}

void MarathonEventService::OnProgressSynced(const MarathonMetaEntity& sent) {
    const auto content = [](const MarathonMetaEntity& meta) {
        return std::tie(meta.Id, meta.Step, meta.Progress, meta.MultiplierTime);
    };
    // If another win came in while the command was under way, say step 3 was sent and the record
    // is now at 4, the mark stays and the newer record is still sent.
    if (_currentMeta && content(*_currentMeta) == content(sent)) Properties().UnsetKey(UnsentEventIdKey);
}

// ---- rewards ----

enum class GivenAt { Win, Display, Never };

/// Has no default case, so that the compiler asks about a new kind of reward.
static GivenAt WhenToGive(RewardType type) {
    switch (type) {
        case RewardType::Coin:
        case RewardType::Life:
        case RewardType::Chest:
        case RewardType::Hammer:
        case RewardType::AnvilGlove:
        case RewardType::Dice:
        case RewardType::Rocket:
        case RewardType::Bomb:
        case RewardType::Plane: return GivenAt::Win;
        // A choice needs the player, and double time should start running only when it is claimed,
        // not while it waits to be shown.
        case RewardType::Selectable:
        case RewardType::DoubleCube: return GivenAt::Display;
        case RewardType::None:
        case RewardType::GiftBox:
        case RewardType::CoinBasket:
        case RewardType::Star:
        case RewardType::MovieShoot:
        // Leaves the switch for the error below. Progress still passes such a step but gives
        // nothing for it.
        case RewardType::CLTrophy: break;
    }
    LogManager::LogError(LogTag::Marathon, Format("A marathon can't give a reward of type {0}.", type));
    return GivenAt::Never;
}

/// Runs `markClaimed` in one transaction with the rewards, or alone if there is nothing that can be given.
static void Give(const RewardList& rewards, const std::function<void()>& markClaimed) {
    if (rewards.empty() || !RewardGiver::Give(rewards, {.reason = InventoryChangedData::MarathonRewardClaim,
                                                        .markClaimed = markClaimed})) {
        // Also reached when the rewards couldn't be given. The record must still move on, or the
        // same steps would come due again at the next win.
        InventoryService::Instance().ChangeTogether([&] {
            markClaimed();
            return true;
        });
        return;
    }
    // Unlimited rewards are held in minutes and logged in seconds, so 30 appears as 1800.
    for (const auto& reward : rewards)
        Log(Format("Marathon reward claimed. RewardType: {0} Amount: {1} IsUnlimited: {2}", reward->RewardType,
                   reward->IsUnlimited ? reward->Amount * 60 : reward->Amount, reward->IsUnlimited));
}

// Spends the gain on as many steps as it covers. With targets 10 and 20, a progress of 5 and a
// gain of 30 make 35; the steps take 10 and 20, so the position rises by 2 and 5 remain.
void MarathonEventService::Progress(int amount) {
    int position = CurrentStep(), progress = ClampToInt(int64_t(CurrentProgress()) + amount);
    RewardList due;
    std::vector<Pending::Step> pending;
    // FindStep ends the loop after the last step. The target there is 0, so the comparison alone
    // would never stop it.
    for (; FindStep(position) && progress >= GetStepTarget(position); ++position) {
        progress -= GetStepTarget(position);
        const Reward reward = GetStepReward(position);
        const GivenAt moment = WhenToGive(reward->RewardType);
        if (moment == GivenAt::Display) pending.push_back({_currentEvent->Id, position});
        // Rewards that wait for display are reported when they are claimed, not here.
        if (moment != GivenAt::Win) continue;
        TessarAnalytics::SendMarathonRewardClaimData(_currentEvent->Id, position, reward.get());
        // A chest is paid out as its contents; the chest itself isn't an inventory item here.
        if (reward->RewardType == RewardType::Chest)
            due.insert(due.end(), reward->Rewards.begin(), reward->Rewards.end());
        else
            due.push_back(reward);
    }

    // Measuring the balance before and after also catches coins from chests, and counts only what
    // was really given.
    const int coinsBefore = InventoryService::Instance().GetItemAmount(InventoryType::Coin);
    // The record and the pending steps change inside the transaction that gives the rewards, so a
    // step can't be paid without being marked as completed.
    Give(due, [&] {
        _currentMeta->Step = position;
        _currentMeta->Progress = progress;
        MarathonMetaDao::Instance().UpdateEntity(_currentMeta);
        for (const Pending::Step& step : pending) Pending::Add(step);
    });
    _notShownYet.delayedCoins += InventoryService::Instance().GetItemAmount(InventoryType::Coin) - coinsBefore;
    // Read after the record has changed. It keeps IsPlaying true until the final win has been
    // shown.
    _notShownYet.isEventCompleted = AreAllStepsCompleted();
}

MarathonEventService::Reward MarathonEventService::GetPendingReward(Pending::Step pending) {
    // Looks the event up by id instead of using the current one, because a pending reward can
    // outlive its marathon. The result is null if the event or the step is gone.
    const auto event = MarathonEventDao::Instance().FindByPrimaryKey(pending.eventId);
    const MarathonEventStep* const step = StepOf(event.get(), pending.position);
    return step ? step->Reward : nullptr;
}

void MarathonEventService::ClaimSelectedReward(Pending::Step step, const Reward& option) {
    // A second claim of the same step ends here, as the first one removed it.
    if (!Pending::Contains(step)) return;
    TessarAnalytics::SendMarathonRewardClaimData(step.eventId, step.position, option.get(), "selectable");
    // Removing the step in the same transaction as the gift keeps it from being claimed twice.
    Give({option}, [&] { Pending::Remove(step); });
}

void MarathonEventService::ClaimDoubleScore(Pending::Step step) {
    if (!Pending::Contains(step)) return;
    const Reward reward = GetPendingReward(step);
    // Double time is worth something only in the marathon that gave it. For another one the step
    // is just removed, with no time added and no claim reported.
    const bool isOfUse = reward && reward->RewardType == RewardType::DoubleCube && step.eventId == GetCurrentEventId();
    // The empty list makes Give run only the callback, so the removal and the added time are
    // stored together.
    Give({}, [&] {
        Pending::Remove(step);
        if (isOfUse) AddScoreMultiplierTime(reward->Amount);
    });
    if (isOfUse) TessarAnalytics::SendMarathonRewardClaimData(step.eventId, step.position, reward.get());
}

// ---- double score ----

int MarathonEventService::GetCurrentScoreMultiplier() const {
    // 0 means that no score counts at all, unlike 1, the plain rate.
    if (!IsPlaying()) return 0;
    return _currentMeta->MultiplierTime >= Now() ? 2 : 1;
}

int64_t MarathonEventService::ScoreMultiplierRemainingTime() const {
    // Negative once the double time has run out.
    return _currentMeta ? _currentMeta->MultiplierTime - Now() : 0;
}

void MarathonEventService::AddScoreMultiplierTime(int minutes) {
    // While playing there is a current record, which the code below needs.
    if (!IsPlaying()) return;
    const int64_t seconds = int64_t(minutes) * 60;
    InventoryChangedData::ChangeAndReport(
        InventoryChangedData::MarathonRewardClaim, "double_cube", std::to_string(seconds), [&] {
            // Adds to time still running, or starts from now. With 10 minutes at time 900, an end
            // of 1000 becomes 1600, while a past end of 500 becomes 1500.
            _currentMeta->MultiplierTime = ClampToInt(std::max<int64_t>(_currentMeta->MultiplierTime, Now()) + seconds);
            MarathonMetaDao::Instance().UpdateEntity(_currentMeta);
            return true;
        });
    // The end of the double time is part of the synced record, so it is sent at once and doesn't
    // wait for a win.
    SendSyncProgressCommand();
}

// ---- the dialog that opens by itself ----

bool MarathonEventService::ShouldShowEventDialogAutomatically() const {
    if (!IsPlaying() || LevelDataService::IsReachedLastLevel()) return false;
    // The count belongs to the player and grows across marathons, while the seen state belongs to
    // this one. The state is read from the table, where SetEventAsSeen changes it.
    return Properties().MarathonDialogShownCount() < MaximumDialogShownCount &&
           MarathonEventDao::Instance().FindByPrimaryKey(_currentEvent->Id)->SeenState == IndicatorState::Indicate;
}

void MarathonEventService::TryShowEventDialogAutomatically() const {
    // Both the home scene and an answer from the server can ask for the dialog, so a task already
    // active or upcoming must not be doubled.
    if (ShouldShowEventDialogAutomatically())
        std::make_shared<MarathonShowInfoDialogFlowTask>()->RegisterOnce({.active = true, .upcoming = true});
}

void MarathonEventService::ShowEventDialogFromFlow() {
    if (!ShouldShowEventDialogAutomatically()) return;  // it has ended or was completed while the task waited
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::MarathonAutomaticInfoShow;
    OpenDialog<MarathonInfoDialog>();
    // Marked only when the dialog really opens, so a task dropped while waiting uses up neither
    // the event's turn nor the count.
    MarathonEventDao::Instance().SetEventAsSeen(_currentEvent->Id);
    Properties().SetMarathonDialogShownCount(Properties().MarathonDialogShownCount() + 1);
}

// The half of `TeamQuestEventService` that holds the team's state, the player's progress and the claims.

#include <bit>

#include "analytics/InventoryChangedData.h"
#include "backend/channel/TessarBackendService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/rewards/RewardGiver.h"
#include "data/user/UserService.h"
#include "events/team_quest/TeamQuestAnalyticsHelper.h"
#include "events/team_quest/TeamQuestCommands.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/team_quest/TeamQuestProcessorService.h"
#include "home/FloatingMessage.h"
#include "protocol/LocalId.h"
#include "protocol/events/teamQuestInfoMeta.pb.h"

using Meta = TeamQuestMetaEntity;

static constexpr const char* AlreadyTakenMessage = "Quest is already taken!";
static constexpr const char* CancelMessage = "You have to reserve first!";
static constexpr const char* RestrainedMessage = "User is not allowed to join during this event!";
static constexpr const char* TeamEligibilityMessage = "Current team is not eligible for this event!";
static constexpr int NoInboxSource = -1;
static constexpr Vec3 MessagePosition{0, -3.6f, 0};

static TeamQuestMetaDao& Records() { return TeamQuestMetaDao::Instance(); }
static int64_t PlayerId() { return UserService::Instance().UserId(); }

// ---- the team ----

void TeamQuestEventService::OnInfoMetaReceived(const Messages::TeamQuestInfoMeta& infoMeta) {
    // A reply that was under way when the player left the team must not bring the old team back.
    if (!_currentMeta || _currentMeta->MetaState == Meta::StateRestrained || UserService::Instance().TeamId() <= 0)
        return UpdateStateFromMeta();

    Meta& meta = *_currentMeta;
    const TeamQuestQuestType oldType = meta.QuestType;
    _team = TeamQuestTeamState(infoMeta.teaminfometa(), _currentEvent->EventData->TeamQuestModels);
    meta.InitialQuestCount = int16_t(_team.InitialQuestCount);
    MergeChestClaimState(infoMeta.teamchestclaimstate());
    meta.LastCompleteTime = std::max<int64_t>(meta.LastCompleteTime, infoMeta.nextavailabletime());
    UpdateMetaState();
    UpdateStateFromMeta();

    const TeamQuestQuestModel* const reserved = _team.FindSlot(PlayerId(), TeamQuestQuestState::Reserved);
    meta.QuestType = reserved ? reserved->QuestType : TeamQuestQuestType::None;
    meta.QuestState = reserved ? reserved->QuestState : TeamQuestQuestState::Available;
    TeamQuestProcessorService::Instance().TrySwitchCurrentQuest(oldType);
    SaveMeta();
    OnCurrentEventChanged.Raise();
    OnInfoMetaReceivedAction.Raise();
}

void TeamQuestEventService::MergeChestClaimState(int received) {
    if (uint8_t(received) == _currentMeta->TeamChestClaimState) return;
    _currentMeta->TeamChestClaimState |= uint8_t(received);
    _currentMeta->ChestClaimSync = SyncState::NeedSync;
}

void TeamQuestEventService::UpdateMetaState() {
    const unsigned claimable = CalculateClaimableChestState(), claimed = _currentMeta->TeamChestClaimState;
    if (claimable <= claimed && IsResultFinal())
        _currentMeta->MetaState = Meta::StateClaimed;
    else if (claimable != claimed && IsUserContributor())
        _currentMeta->MetaState = Meta::StateClaimable;
    else if (IsTeamJoined())
        _currentMeta->MetaState = Meta::StateJoined;
}

std::vector<int> TeamQuestEventService::CurrentChestTargets() const {
    return IsPlayingOrWaitingForClaim() ? _team.ChestTargets : std::vector<int>();
}

float TeamQuestEventService::CurrentTeamProgressPercentage() const {
    if (_team.ChestTargets.empty()) return 0;
    return float(CurrentTeamProgress()) / float(std::max(1, _team.ChestTargets.back()));
}

bool TeamQuestEventService::IsUserContributor() const {
    return _team.FindSlot(PlayerId(), TeamQuestQuestState::Done) != nullptr;
}

bool TeamQuestEventService::HasUserReservedOrClaimedAnyQuest() const {
    return IsUserContributor() || _team.FindSlot(PlayerId(), TeamQuestQuestState::Reserved);
}

bool TeamQuestEventService::HasProgressToLose() const {
    return IsRewardClaimable() || (IsPlaying() && (IsUserContributor() || ActiveQuestProgress() > 0));
}

const TeamQuestQuestModel* TeamQuestEventService::GetHighestPriorityAvailableQuestForUser() const {
    return _team.FindFreeSlotFor(PlayerId());
}

// ---- the held quest ----

TeamQuestQuestType TeamQuestEventService::ActiveQuestType() const {
    return IsPlayingOrWaitingForClaim() ? _currentMeta->QuestType : TeamQuestQuestType::None;
}

int TeamQuestEventService::GetQuestTarget(TeamQuestQuestType type) const {
    const TeamQuestQuestData* const quest = _currentEvent ? _currentEvent->EventData->GetQuestModel(type) : nullptr;
    return quest ? quest->Target : 0;
}

int TeamQuestEventService::CurrentRewardAmount() const {
    const TeamQuestEventData* const data = ActiveEventData();
    const TeamQuestQuestData* const quest = data ? data->GetQuestModel(ActiveQuestType()) : nullptr;
    return quest ? quest->Coin : 0;
}

bool TeamQuestEventService::IsQuestClaimableWithGivenProgress(int progress) const {
    return ActiveQuestType() != TeamQuestQuestType::None && progress >= GetQuestTarget(ActiveQuestType());
}

void TeamQuestEventService::IncreaseProgress(int progressDiff) {
    if (_currentMeta) SetProgress(_currentMeta->Progress + progressDiff);
}

void TeamQuestEventService::SetProgress(int progress) {
    if (!_currentMeta) return;
    _currentMeta->Progress = int16_t(std::min<int>(progress, INT16_MAX));
    SaveMeta();
    if (!IsQuestClaimable()) return;
    TeamQuestProcessorService::Instance().Stop();
    RegisterInfoDialog();
}

void TeamQuestEventService::ResetProgress() {
    if (!_currentMeta) return;
    _currentMeta->Progress = _currentMeta->LastSeenProgress = 0;
    _currentMeta->QuestClaimSync = SyncState::Synced;
    SaveMeta();
}

void TeamQuestEventService::SyncLastSeenProgress() {
    if (!_currentMeta) return;
    _currentMeta->LastSeenProgress = _currentMeta->Progress;
    SaveMeta();
}

bool TeamQuestEventService::ClaimQuest() {
    const auto markClaimed = [this] {
        _currentMeta->QuestClaimSync = SyncState::NeedSync;
        SaveMeta();
    };
    if (!CanClaimQuest() ||
        !RewardGiver::Give({MakeReward(RewardType::Coin, CurrentRewardAmount())},
                           {.reason = InventoryChangedData::TeamQuestQuestClaimReward, .markClaimed = markClaimed}))
        return false;
    TrySyncClaimStates(TeamQuestAnalyticsHelper::SendTeamQuestClaim);
    return true;
}

// ---- the chests ----

int TeamQuestEventService::GetNotClaimedClaimableChestCount() const {
    return std::popcount(CalculateClaimableChestState() & ~ChestClaimState());
}

int TeamQuestEventService::GetLargestClaimableChestForTeam() const {
    return std::popcount(CalculateClaimableChestState());
}

bool TeamQuestEventService::IsRewardClaimable() const {
    return _state == ServiceState::WaitingForClaim && IsUserContributor() && !IsClaimedAllClaimableChests();
}

bool TeamQuestEventService::CanClaimChest(int rank) const {
    const unsigned shut = CalculateClaimableChestState() & ~ChestClaimState();
    return IsPlayingOrWaitingForClaim() && IsUserContributor() && (shut >> rank & 1);
}

bool TeamQuestEventService::ClaimChest(int rank) {
    if (!CanClaimChest(rank)) return false;
    const auto markClaimed = [&] {
        _currentMeta->TeamChestClaimState |= uint8_t(1 << rank);
        _currentMeta->ChestClaimSync = SyncState::NeedSync;
        UpdateMetaState();
        SaveMeta();
    };
    if (!RewardGiver::Give(RewardDataUtils::GetTeamQuestChestRewardData(rank),
                           {.reason = InventoryChangedData::TeamQuestTeamChestClaimReward,
                            .markClaimed = markClaimed,
                            .inboxSource = NoInboxSource}))
        return false;
    TrySyncClaimStates();
    TeamQuestAnalyticsHelper::SendTeamQuestChestClaim(rank + 1);
    OnCurrentEventChanged.Raise();
    return true;
}

// ---- the backend ----

CommandList TeamQuestEventService::GetSyncCommands(std::function<void()> onQuestClaimed) const {
    CommandList commands;
    // The record still says `Reserved`. Sending that would confirm nothing and make the quest claimable again.
    if (NeedSyncForQuestClaim())
        commands.push_back(std::make_shared<SyncTeamQuestActiveQuestCommand>(
            _currentMeta->Id, _currentMeta->QuestType, TeamQuestQuestState::Done,
            SyncTeamQuestActiveQuestCommand::OnResponse(), std::move(onQuestClaimed)));
    // Also those of ended events, since another device could open a chest again that the server believes shut.
    for (const MetaRecord& meta : Records().GetEntriesWithUnsyncedChests())
        commands.push_back(std::make_shared<SyncTeamQuestTeamRewardClaimCommand>(meta->Id, meta->TeamChestClaimState));
    return commands;
}

void TeamQuestEventService::TrySyncClaimStates(std::function<void()> onQuestClaimed) {
    CommandList commands = GetSyncCommands(std::move(onQuestClaimed));
    if (!commands.empty()) TessarBackendService::Instance().Send(std::move(commands));
}

void TeamQuestEventService::TryAddAfterSyncCommands(std::shared_ptr<Command> command) {
    CommandList commands = GetSyncCommands();
    commands.push_back(std::move(command));
    TessarBackendService::Instance().Send(std::move(commands));
}

void TeamQuestEventService::GetInfo(OnCommandFailed onCommandFailed) {
    TryAddAfterSyncCommands(std::make_shared<GetTeamQuestInfoCommand>(CurrentEventId(), std::move(onCommandFailed)));
}

void TeamQuestEventService::TrySyncQuestTeamReward(const Messages::TeamQuestInfoMeta& infoMeta) {
    if (_currentMeta) _currentMeta->ChestClaimSync = SyncState::Synced;  // a differing state sets it again
    OnInfoMetaReceived(infoMeta);
}

void TeamQuestEventService::SetChestClaimsSynced(int64_t eventId) {
    const MetaRecord meta = Records().FindByPrimaryKey(Protocol::LocalId(eventId));
    if (!meta) return;
    meta->ChestClaimSync = SyncState::Synced;
    Records().UpdateEntity(meta);
}

void TeamQuestEventService::LogReplyStatus(TeamQuestCommandStatus status, TeamQuestOperationType operation) {
    using enum TeamQuestCommandStatus;
    using Operation = TeamQuestOperationType;
    constexpr LogTag tag = LogTag::TeamQuest;
    switch (status) {
        case Throttle: return LogManager::LogWarning(tag, "Operation is throttled.");
        case NoAnswer:
        case Error:
            return LogManager::LogError(
                tag, "Operation not completed, event is finished or there is an error in event data.");
        case AlreadySame:
            return LogManager::LogError(tag, "Already same operation tried to make, operation: " + EnumName(operation));
        case UserNotEligible: return LogManager::LogWarning(tag, "User is not eligible.");
        case TeamNotEligible:
            LogManager::LogWarning(tag, "Team is not eligible to join the event.");
            return ShowFloatingMessage(TeamEligibilityMessage, MessagePosition);
        case OperationNotEligible:
            if (operation == Operation::Cancel) ShowFloatingMessage(CancelMessage, MessagePosition);
            if (operation == Operation::Reserve || operation == Operation::Switch)
                ShowFloatingMessage(AlreadyTakenMessage, MessagePosition);
            return;
        case Restrained: return ShowFloatingMessage(RestrainedMessage, MessagePosition);
        default: return;
    }
}

void TeamQuestEventService::TrySendResultEvt(int64_t eventId) {
    if (_lastResultEventId >= eventId || _state != ServiceState::WaitingForClaim) return;
    if (TeamQuestAnalyticsHelper::WasResultSent(eventId))
        return LogManager::LogWarning(LogTag::TeamQuest, Format("Result evt already send for eventId: {0}", eventId));
    _lastResultEventId = eventId;
    Scope()->CreateTask(TeamQuestAnalyticsHelper::TrySendTeamQuestResult());
}

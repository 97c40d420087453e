#include "events/duck_race/DuckRaceProgressService.h"

#include <climits>

#include "app/platform/NetworkUtils.h"
#include "app/random/RandomService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "engine/util/Random.h"
#include "engine/util/Unicode.h"
#include "events/duck_race/DuckRaceBubbleProcessorService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceOpponentDao.h"
#include "protocol/events/duckRaceOpponentsMeta.pb.h"

static constexpr int FinisherDuckCountToEndRace = DuckRaceProgress::PodiumSize;
static constexpr int PlayerStartOrder = 1;
static constexpr const char* BackupNames[] = {"Puddles", "Waddles", "Pip",    "Sunny",  "Dabble", "Biscuit",
                                              "Ripple",  "Nugget",  "Paddle", "Clover", "Skipper"};

static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }

// ---- starting and stopping ----

void DuckRaceProgressService::Initialize() {
    _maxStep = DuckRaceEventService::Instance().GetMaxStep();
    InitializeProgresses();
    UpdateLastSeenProgresses();
}

void DuckRaceProgressService::StartSimulation(std::shared_ptr<DuckRaceEventEntity> event,
                                              std::shared_ptr<DuckRaceMetaEntity> meta) {
    Clear();
    _currentEvent = std::move(event);
    _currentMeta = std::move(meta);
    Initialize();
    if (DuckRaceBubbleProcessorService::ShownRank() == 0)
        DuckRaceBubbleProcessorService::SetShownRank(GetCurrentPlayerProgress().rank);

    // The first tick may end the race and kill the task, so the handle is stored before it starts.
    const auto task = _raceSimulationTask = Scope()->CreateTask(SimulateEverySecond(), false);
    task->Start();
    OnSimulationStarted.Raise();
}

void DuckRaceProgressService::UpdateRecords(std::shared_ptr<DuckRaceEventEntity> event,
                                            std::shared_ptr<DuckRaceMetaEntity> meta) {
    if (!meta || !_currentMeta || meta->Id != _currentMeta->Id) return;
    _currentEvent = std::move(event);
    _currentMeta = std::move(meta);
}

void DuckRaceProgressService::Clear() {
    LastSeenProgresses.clear();
    CurrentProgresses.clear();
    _currentEvent = nullptr;
    _currentMeta = nullptr;
    _maxStep = 0;
    KillProgressTask();
}

void DuckRaceProgressService::KillProgressTask() {
    if (const auto task = std::exchange(_raceSimulationTask, nullptr)) task->Destroy();
}

Routine DuckRaceProgressService::SimulateEverySecond() {
    while (true) {
        if (NetworkUtils::IsThereConnection()) Simulate();
        co_await Seconds(1);
    }
}

// ---- the lanes ----

std::shared_ptr<const DuckRaceProgressService::Opponents> DuckRaceProgressService::GetOpponents() const {
    if (!_currentEvent || !_currentMeta) return nullptr;
    const auto stored = DuckRaceOpponentDao::Instance().GetOpponentsMeta(_currentMeta->Id);
    return stored && stored->opponents_size() > 0 ? stored : nullptr;
}

void DuckRaceProgressService::InitializeProgresses() {
    UserService& user = UserService::Instance();
    CurrentProgresses = {{.id = user.UserId(),
                          .name = user.GetNicknameWithPlaceholder(),
                          .isPlayer = true,
                          .initialized = true,
                          .lastPassTime = PlayerStartOrder}};
    if (const auto opponents = GetOpponents()) {
        AddOpponentLanes(*opponents);
        Simulate();
    } else {
        CurrentProgresses.front().rank = 1;
        CurrentProgresses.resize(1 + MaxOpponents, {.rank = 2});
    }
}

void DuckRaceProgressService::AddOpponentLanes(const Opponents& opponents) {
    std::vector<int> startOrders = {0, 2, 3, 4}, finishTimes;
    for (const Opponent& opponent : opponents.opponents()) {
        if (startOrders.empty()) break;
        const auto drawn = startOrders.begin() + Random::Integer(0, int(startOrders.size()));
        CurrentProgresses.push_back(
            {.id = opponent.id(), .name = GetOpponentNickname(opponent), .initialized = true, .lastPassTime = *drawn});
        startOrders.erase(drawn);
        if (const int steps = std::min(opponent.interval_size(), _maxStep); steps > 0)
            finishTimes.push_back(opponent.interval(steps - 1));
    }
    std::ranges::sort(finishTimes);
    // A player who has seen the prize is one of the three finishers.
    const size_t finishers =
        FinisherDuckCountToEndRace - (DuckRaceEventService::Instance().IsRewardClaimShown() ? 1 : 0);
    _lastDuckFinishTime = finishTimes.empty() ? INT_MAX : finishTimes[std::min(finishers, finishTimes.size()) - 1];
}

std::string DuckRaceProgressService::GetOpponentNickname(const Opponent& opponent) {
    UserService& user = UserService::Instance();
    if (opponent.id() != user.UserId() && ToLower(opponent.nickname()) != ToLower(user.Nickname()))
        return opponent.nickname();
    return BackupNames[RandomService::Instance().Random(0, int(std::size(BackupNames)))];
}

int DuckRaceProgressService::GetOpponentStep(const Opponent& opponent, int64_t time) const {
    int step = 0;
    while (step < std::min(opponent.interval_size(), _maxStep) && opponent.interval(step) <= time) ++step;
    return step;
}

// ---- one tick ----

void DuckRaceProgressService::Simulate() {
    if (UpdateCurrentProgresses()) OnSimulationProgressed.Raise();
    if (UpdateFinishStates()) KillProgressTask();
}

int64_t DuckRaceProgressService::GetSimulationTime() const {
    // A finish that lies ahead was found while the device's clock was past it. The race goes on until then.
    const int finishTime = _currentMeta->TryFinishTime;
    if (finishTime != 0 && finishTime <= Now()) return finishTime;
    return std::min<int64_t>({_currentEvent->EndTime, _lastDuckFinishTime, Now()});
}

bool DuckRaceProgressService::UpdateCurrentProgresses() {
    if (!_currentEvent || !_currentMeta) return false;
    const bool hasPlayerMoved = MovePlayer();
    _lastSimulationTime = GetSimulationTime();
    const auto opponents = GetOpponents();
    if (!opponents) return hasPlayerMoved;

    const bool hasOpponentMoved = MoveOpponents(*opponents);
    Rank();
    OnSimulationUpdated.Raise();
    return hasPlayerMoved || hasOpponentMoved;
}

bool DuckRaceProgressService::MovePlayer() {
    DuckRaceProgress& player = CurrentProgresses.at(0);
    // Nobody can finish against opponents that are not known yet.
    const int lastStep = DuckRaceEventService::Instance().IsJoinPending() ? _maxStep - 1 : _maxStep;
    const int step = std::min(_currentMeta->Progress, lastStep);
    if (player.currentStep >= step) return false;
    player.currentStep = step;
    player.lastPassTime = DuckRaceEventService::LastStepTime();
    if (HasFinished(player) && _currentMeta->TryFinishTime != 0)
        player.lastPassTime = std::min(player.lastPassTime, _currentMeta->TryFinishTime);
    return true;
}

bool DuckRaceProgressService::MoveOpponents(const Opponents& opponents) {
    bool hasMoved = false;
    for (int i = 0; i + 1 < int(CurrentProgresses.size()) && i < opponents.opponents_size(); ++i) {
        DuckRaceProgress& lane = CurrentProgresses[size_t(i) + 1];
        const int step = GetOpponentStep(opponents.opponents(i), _lastSimulationTime);
        if (step <= lane.currentStep) continue;
        lane.currentStep = step;
        lane.lastPassTime = opponents.opponents(i).interval(step - 1);
        hasMoved = true;
    }
    return hasMoved;
}

void DuckRaceProgressService::Rank() {
    std::vector<DuckRaceProgress*> order;
    for (DuckRaceProgress& lane : CurrentProgresses) order.push_back(&lane);
    std::ranges::stable_sort(
        order, {}, [](const auto* lane) { return std::tuple(-lane->currentStep, lane->lastPassTime, lane->id); });
    for (size_t i = 0; i < order.size(); ++i) order[i]->rank = int(i) + 1;
}

// ---- the end of the race ----

bool DuckRaceProgressService::UpdateFinishStates() {
    if (!_currentEvent || !_currentMeta || _currentMeta->IsResultsSeen()) return true;
    const auto finishers = std::ranges::count_if(CurrentProgresses, [this](auto& lane) { return HasFinished(lane); });
    if (finishers < FinisherDuckCountToEndRace && DuckRaceEventService::Instance().IsRemainingTimeLeft()) {
        if (HasFinished(GetCurrentPlayerProgress())) OnFinishedForPlayer.Raise();
        return false;
    }
    CheckAndRewindTime();
    OnSimulationFinished(_lastSimulationTime);
    OnFinishedForPlayer.Raise();
    return true;
}

/// A late tick may find ducks that moved after the race was decided. This takes them back to that moment.
void DuckRaceProgressService::CheckAndRewindTime() {
    const auto opponents = GetOpponents();
    if (!opponents)
        return LogManager::LogWarning(LogTag::DuckRace,
                                      Format("Opponents data not found for time fix process {0}", _currentMeta->Id));
    if (_lastSimulationTime == _currentEvent->EndTime || _lastSimulationTime == _currentMeta->TryFinishTime) return;
    const auto third = std::ranges::find(CurrentProgresses, FinisherDuckCountToEndRace, &DuckRaceProgress::rank);
    if (third == CurrentProgresses.end() || !HasFinished(*third) || third->lastPassTime == _lastSimulationTime) return;

    _lastSimulationTime = third->lastPassTime;
    for (int i = 0; i + 1 < int(CurrentProgresses.size()) && i < opponents->opponents_size(); ++i)
        CurrentProgresses[size_t(i) + 1].currentStep = GetOpponentStep(opponents->opponents(i), _lastSimulationTime);
    OnSimulationProgressed.Raise();
}

bool DuckRaceProgressService::IsPlayerFinished() const {
    return !CurrentProgresses.empty() && HasFinished(CurrentProgresses[0]) && CurrentProgresses[0].IsOnPodium();
}

bool DuckRaceProgressService::IsOthersFinished() const {
    return std::ranges::count_if(CurrentProgresses, [this](const DuckRaceProgress& lane) {
               return !lane.isPlayer && HasFinished(lane) && lane.IsOnPodium();
           }) >= FinisherDuckCountToEndRace;
}

int64_t DuckRaceProgressService::GetNextPassingOpponentTime() const {
    const auto opponents = GetOpponents();
    if (!opponents) return -1;
    const int step = GetCurrentPlayerProgress().currentStep;
    if (step + 1 == _maxStep) return -1;
    int64_t next = -1;
    for (int i = 0; i < std::min(opponents->opponents_size(), MaxOpponents); ++i) {
        const Opponent& opponent = opponents->opponents(i);
        if (step >= opponent.interval_size() || opponent.interval(step) <= Now()) continue;
        if (next == -1 || opponent.interval(step) < next) next = opponent.interval(step);
    }
    return next;
}

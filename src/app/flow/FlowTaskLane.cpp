#include "app/flow/FlowTaskLane.h"

#include "app/flow/OnLaneStartedCallFlowTask.h"
#include "app/log/LogManager.h"
#include "app/text/TypeName.h"
#include "engine/util/Collections.h"

/// Returns the scope that owns the lane's routines.
static ServiceScopeEnum ScopeOf(FlowTaskLaneType laneType) {
    switch (laneType) {
        case FlowTaskLaneType::GamePlayInitialize: return ServiceScopeEnum::GamePlayScope;
        case FlowTaskLaneType::MainScene: return ServiceScopeEnum::MainSceneScope;
        case FlowTaskLaneType::LevelSessionStart: return ServiceScopeEnum::LevelSessionScope;
    }
    return ServiceScopeEnum::ApplicationScope;
}

/// The home lane waits for new tasks instead of ending.
static bool GetKeepAlive(FlowTaskLaneType laneType) { return laneType == FlowTaskLaneType::MainScene; }

static const std::shared_ptr<FlowTask>* FindEqual(const FlowTaskList& list, const FlowTask& task) {
    for (const auto& other : list)
        if (other->IsEqual(task)) return &other;
    return nullptr;
}

static void Insert(FlowTaskList& list, std::shared_ptr<FlowTask> task) {
    list.push_back(std::move(task));
    StableSortBy(list, [](const auto& entry) { return entry->Order; });
}

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::FlowTask, line); }

FlowTaskLane::FlowTaskLane(FlowTaskLaneType laneType)
    : _laneType(laneType),
      _consumerController(laneType == FlowTaskLaneType::MainScene
                              ? std::make_unique<MainSceneFlowTaskConsumerController>()
                              : std::make_unique<FlowTaskConsumerController>()) {
    _onScopeDestroyed = ScopeManager::OnScopeDestroyed().Subscribe([this](ServiceScopeEnum kind) {
        if (kind != ScopeOf(_laneType)) return;
        ConsumeLock.Clear();
        const bool isRunning = _state == State::Running;
        RefreshLane();
        if (isRunning) _state = State::Closing;
    });
}

// ---- registration ----

void FlowTaskLane::Register(std::shared_ptr<FlowTask> flowTask, FlowTaskFlags flags) {
    if (flags.forceUpcoming || !IsActive()) return TryRegister(std::move(flowTask), _upcomingTaskList);
    if ((flags.checkAlreadyCompleted && FindEqual(_completedTaskList, *flowTask)) ||
        (flags.checkRunning && _runningFlowTask && _runningFlowTask->IsEqual(*flowTask)))
        return LogManager::LogWarning(LogTag::FlowTask,
                                      "Tried to register already completed task: " + TypeNameOf(*flowTask));
    if (_state == State::Running) CallOnActiveLane([flowTask] { flowTask->OnLaneStarted(); });
    if (IsActive()) TryRegister(std::move(flowTask), _activeTaskList);  // the task may have cleared the lane
}

void FlowTaskLane::TryRegister(std::shared_ptr<FlowTask> flowTask, FlowTaskList& list) {
    if (const auto* const equal = FindEqual(list, *flowTask)) {
        const std::shared_ptr<FlowTask> old = *equal;
        std::erase(list, old);
        if (&list != &_upcomingTaskList && _state == State::Running) CallOnActiveLane([old] { old->Kill(); });
        LogManager::LogWarning(LogTag::FlowTask,
                               "Already registered equal task is removed. Task: " + TypeNameOf(*flowTask));
    }
    flowTask->Waiting = true;
    ::Log("Flow task is registered. Task: " + TypeNameOf(*flowTask));
    Insert(list, std::move(flowTask));
}

/// Calls the action at once or, if the home lane may not run now, queues it ahead of the waiting tasks.
void FlowTaskLane::CallOnActiveLane(std::function<void()> action) {
    if (_consumerController->IsConsumable() || _laneType != FlowTaskLaneType::MainScene) return action();
    Insert(_activeTaskList, std::make_shared<OnLaneStartedCallFlowTask>(std::move(action)));
}

// ---- running ----

void FlowTaskLane::Consume() {
    const std::string name = EnumName(_laneType);
    if (IsActive())
        return LogManager::LogWarning(LogTag::FlowTask,
                                      "Tried to consuming flow task lane " + name + " while it is already active!");
    ServiceScope* const scope = ScopeManager::GetScope(ScopeOf(_laneType));
    if (!scope) return LogManager::LogError(LogTag::FlowTask, "No scope to consume flow task lane " + name);
    ::Log("Consuming flow task lane " + name + ".");
    RefreshLane();
    _state = State::Waiting;
    _activeTaskList = std::exchange(_upcomingTaskList, {});
    const int run = ++_run;
    scope->CreateTask([this, run] { return ConsumeLane(run); }, true,
                      [this, run] {
                          if (run == _run) OnLaneCompleted();
                      },
                      [this, run] {
                          if (run == _run) OnLaneKilled();
                      });
}

void FlowTaskLane::StartTasks() {
    _state = State::Running;  // from here on, registering a task also starts it
    const FlowTaskList tasks = _activeTaskList;
    for (auto task = tasks.rbegin(); task != tasks.rend() && IsActive(); ++task) {
        if (std::find(_activeTaskList.begin(), _activeTaskList.end(), *task) == _activeTaskList.end())
            continue;  // replaced meanwhile
        if ((*task)->OnLaneStartedPreCheck()) {
            (*task)->OnLaneStarted();
        } else {
            std::erase(_activeTaskList, *task);
            _completedTaskList.push_back(*task);
            (*task)->Waiting = false;
        }
    }
}

Routine FlowTaskLane::ConsumeLane(int run) {
    co_await Until([this, run] { return run != _run || _consumerController->IsConsumable(); });
    if (run != _run) co_return;
    StartTasks();
    while (run == _run) {
        if (_activeTaskList.empty()) {
            if (!GetKeepAlive(_laneType)) co_return;
            co_await Until([this, run] { return run != _run || !_activeTaskList.empty(); });
        }
        co_await Until(
            [this, run] { return run != _run || (_consumerController->IsConsumable() && !ConsumeLock.IsLocked()); });
        if (run != _run) co_return;
        if (_activeTaskList.empty()) continue;

        const std::shared_ptr<FlowTask> task = _activeTaskList.front();
        _activeTaskList.erase(_activeTaskList.begin());
        _completedTaskList.push_back(task);
        _runningFlowTask = task;
        task->Waiting = false;
        _lastCompletedTaskOrder = std::max(_lastCompletedTaskOrder, task->Order);
        ::Log("Running flow task " + TypeNameOf(*task) + ". FrameCount: " + std::to_string(Time::Frame()));
        bool isToBeKilled = !task->IsAvailablePreCheck();
        try {
            if (!isToBeKilled) {
                co_await task->BeforeRun();
                co_await task->Run();
            }
        } catch (const std::exception& e) {
            LogManager::LogError(LogTag::FlowTask, "Flow task " + TypeNameOf(*task) + " failed: " + e.what());
            isToBeKilled = true;  // it may hold locks
        }
        if (_runningFlowTask == task) _runningFlowTask = nullptr;
        if (isToBeKilled) task->Kill();
    }
}

void FlowTaskLane::OnLaneCompleted() {
    _activeTaskList.clear();
    _completedTaskList.clear();
    _state = State::Completed;
    ::Log("Flow task lane " + EnumName(_laneType) + " is completed successfully.");
}

void FlowTaskLane::OnLaneKilled() {
    const bool haveTasksStarted = _state == State::Running || _state == State::Closing;
    const FlowTaskList left = std::exchange(_activeTaskList, {});
    const auto running = std::exchange(_runningFlowTask, nullptr);
    _completedTaskList.clear();
    _state = State::Idle;
    ++_run;
    for (const auto& task : left) {
        if (haveTasksStarted)
            task->Kill();
        else if (!FindEqual(_upcomingTaskList, *task))
            Insert(_upcomingTaskList, task);  // never started, so they wait for the lane's next run
    }
    if (running) running->Kill();
    if (!GetKeepAlive(_laneType)) ::Log("Flow task lane " + EnumName(_laneType) + " is killed and cleared.");
}

void FlowTaskLane::RefreshLane() {
    _state = State::Idle;
    _lastCompletedTaskOrder = 0;
}

void FlowTaskLane::Clear() {
    ++_run;
    _completedTaskList.clear();
    _upcomingTaskList.clear();
    _activeTaskList.clear();
    _runningFlowTask = nullptr;
    ConsumeLock.Clear();
    RefreshLane();
}

// ---- queries ----

bool FlowTaskLane::Contains(const FlowTask& flowTask, FlowTaskSearch where) const {
    return FindEqual(EnumerateTasks(where), flowTask) != nullptr;
}
bool FlowTaskLane::Contains(int order, FlowTaskSearch where) const {
    const FlowTaskList tasks = EnumerateTasks(where);
    return std::any_of(tasks.begin(), tasks.end(), [&](const auto& task) { return task->Order == order; });
}

FlowTaskList FlowTaskLane::EnumerateTasks(FlowTaskSearch where) const {
    FlowTaskList found;
    const auto add = [&](const FlowTaskList& list) { found.insert(found.end(), list.begin(), list.end()); };
    if (where.active && IsActive()) add(_activeTaskList);
    if (where.running && _runningFlowTask && !where.completed) found.push_back(_runningFlowTask);
    if (where.completed) add(_completedTaskList);
    if (where.upcoming) add(_upcomingTaskList);
    return found;
}

std::string FlowTaskLane::NameOf(int order) const {
    switch (_laneType) {
        case FlowTaskLaneType::GamePlayInitialize: return std::to_string(order);
        case FlowTaskLaneType::MainScene: return EnumName(MainSceneFlowTaskOrder(order));
        case FlowTaskLaneType::LevelSessionStart: return EnumName(LevelSessionStartFlowTaskOrder(order));
    }
    return "Unknown";
}

void FlowTaskLane::Log() const {
    const auto names = [&](const FlowTaskList& list) {
        std::string text;
        for (const auto& task : list) text += NameOf(task->Order) + ", ";
        return text;
    };
    ::Log("Snapshot for flow task " + EnumName(_laneType) + " lane:\nCompleted: " + names(_completedTaskList) +
          "\nRunning: " + (_runningFlowTask ? NameOf(_runningFlowTask->Order) : "None") + "\n" +
          (IsActive() ? "Active: " + names(_activeTaskList) : "Active task list not initialized") +
          "\nUpcoming: " + names(_upcomingTaskList));
}

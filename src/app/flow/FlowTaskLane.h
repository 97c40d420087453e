#pragma once

#include "app/flow/FlowTask.h"
#include "app/flow/FlowTaskConsumerController.h"
#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"

/// Where to look for a task.
struct FlowTaskSearch {
    bool active = false;     // queued in the current run
    bool upcoming = false;   // queued for the next run
    bool completed = false;  // already run or running
    bool running = false;
};

using FlowTaskList = std::vector<std::shared_ptr<FlowTask>>;

/// One lane of flow tasks. Reached through `FlowTaskService`.
class FlowTaskLane {
public:
    explicit FlowTaskLane(FlowTaskLaneType laneType);

    void Register(std::shared_ptr<FlowTask> flowTask, FlowTaskFlags flags);
    void Consume();
    void Clear();
    bool Contains(const FlowTask& flowTask, FlowTaskSearch where) const;
    bool Contains(int order, FlowTaskSearch where) const;
    /// Returns a snapshot in the order active, running, completed, upcoming.
    FlowTaskList EnumerateTasks(FlowTaskSearch where) const;
    void Log() const;

    bool IsActive() const { return _state == State::Waiting || _state == State::Running; }
    /// Returns true if the last run finished.
    bool Completed() const { return _state == State::Completed; }
    int LastCompletedTaskOrder() const { return _lastCompletedTaskOrder; }

    /// While held, no further task starts.
    LockCounter ConsumeLock{"FlowTaskLane Consume Lock"};

private:
    enum class State {
        Idle,      // never consumed, killed or cleared
        Waiting,   // consumed; its tasks start once the scene allows it
        Running,   // its tasks have started, and run one after the other
        Closing,   // its scope is being destroyed, which kills the started tasks next
        Completed  // the last run finished
    };

    void TryRegister(std::shared_ptr<FlowTask> flowTask, FlowTaskList& list);
    void CallOnActiveLane(std::function<void()> action);
    void StartTasks();
    Routine ConsumeLane(int run);
    void OnLaneCompleted();
    void OnLaneKilled();
    void RefreshLane();
    std::string NameOf(int order) const;

    const FlowTaskLaneType _laneType;
    std::unique_ptr<FlowTaskConsumerController> _consumerController;
    State _state = State::Idle;
    FlowTaskList _upcomingTaskList;                    // for the next run
    FlowTaskList _activeTaskList, _completedTaskList;  // of the current run
    std::shared_ptr<FlowTask> _runningFlowTask;
    int _lastCompletedTaskOrder = 0;
    int _run = 0;  // identifies the current run, so that routines of earlier runs are ignored
    Subscription _onScopeDestroyed;
};

#pragma once

#include "app/flow/FlowTaskOrder.h"
#include "engine/core/Routine.h"

/// How a task joins its lane. Every registration states its own.
struct FlowTaskFlags {
    bool forceUpcoming = false;          // waits for the lane's next start even if the lane runs
    bool checkAlreadyCompleted = false;  // refused if an equal task has run since the lane started
    bool checkRunning = false;           // refused while an equal one runs
};

/// Work that happens in its turn after a scene or a level session has opened. Made with `std::make_shared` and
/// registered.
class FlowTask : public std::enable_shared_from_this<FlowTask> {
public:
    explicit FlowTask(int order) : Order(order) {}
    virtual ~FlowTask() = default;
    FlowTask(const FlowTask&) = delete;

    const int Order;
    /// True from registration until the lane runs or drops it.
    bool Waiting = false;

    /// Of several equal tasks, a lane keeps only the latest.
    virtual bool IsEqual(const FlowTask& other) const { return Order == other.Order; }

    virtual void Register(FlowTaskLaneType laneType, FlowTaskFlags flags);
    /// Called when the task's turn comes; returning false kills it instead.
    virtual bool IsAvailablePreCheck() { return true; }
    /// Called when the lane starts; returning false drops the task.
    virtual bool OnLaneStartedPreCheck() { return IsAvailablePreCheck(); }
    virtual void OnLaneStarted() {}
    virtual Routine BeforeRun();
    virtual Routine Run() = 0;
    /// Called when the task is replaced, unavailable, or discarded with its lane.
    virtual void Kill() {}
};

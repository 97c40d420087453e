#pragma once

#include "app/flow/FlowTaskOrder.h"
#include "engine/core/Routine.h"

/// How a task joins its lane. Every registration states its own.
struct FlowTaskFlags {
    bool forceUpcoming = false;          // waits for the lane's next start even if the lane runs
    bool checkAlreadyCompleted = false;  // refused when an equal one has had its turn since the lane started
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
    /// From registration until the lane takes or drops it.
    bool Waiting = false;

    /// A lane holds one of several equal tasks, the latest.
    virtual bool IsEqual(const FlowTask& other) const { return Order == other.Order; }

    virtual void Register(FlowTaskLaneType laneType, FlowTaskFlags flags);
    /// Asked at the task's turn: false kills it instead.
    virtual bool IsAvailablePreCheck() { return true; }
    /// Asked when the lane starts: false drops it unrun.
    virtual bool OnLaneStartedPreCheck() { return IsAvailablePreCheck(); }
    virtual void OnLaneStarted() {}
    virtual Routine BeforeRun();
    virtual Routine Run() = 0;
    /// Replaced, found unavailable or thrown away with its lane.
    virtual void Kill() {}
};

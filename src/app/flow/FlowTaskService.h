#pragma once

#include "app/flow/FlowTaskLane.h"

/// The lanes of flow tasks. They survive scene switches: what a level registers for the home scene runs when that
/// opens.
class FlowTaskService final : public ApplicationScoped<FlowTaskService> {
public:
    void Register(FlowTaskLaneType laneType, std::shared_ptr<FlowTask> flowTask, FlowTaskFlags flags = {}) {
        Lane(laneType).Register(std::move(flowTask), flags);
    }
    /// Starts the lane; a home lane goes on waiting for tasks until its scene closes.
    void Consume(FlowTaskLaneType laneType) { Lane(laneType).Consume(); }
    void Clear(FlowTaskLaneType laneType) { Lane(laneType).Clear(); }

    bool Contains(FlowTaskLaneType laneType, const FlowTask& flowTask, FlowTaskSearch where) {
        return Lane(laneType).Contains(flowTask, where);
    }
    bool Contains(FlowTaskLaneType laneType, int order, FlowTaskSearch where) {
        return Lane(laneType).Contains(order, where);
    }
    FlowTaskList EnumerateTasks(FlowTaskLaneType laneType, FlowTaskSearch where) {
        return Lane(laneType).EnumerateTasks(where);
    }

    LockCounter& GetConsumeLock(FlowTaskLaneType laneType) { return Lane(laneType).ConsumeLock; }
    bool IsLaneActive(FlowTaskLaneType laneType) { return Lane(laneType).IsActive(); }
    FlowTaskLane& Lane(FlowTaskLaneType laneType);
    void Log();

private:
    FlowTaskLane _lanes[3] = {FlowTaskLane(FlowTaskLaneType::GamePlayInitialize),
                              FlowTaskLane(FlowTaskLaneType::MainScene),
                              FlowTaskLane(FlowTaskLaneType::LevelSessionStart)};
};

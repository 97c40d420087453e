#include "app/flow/FlowTaskService.h"

FlowTaskLane& FlowTaskService::Lane(FlowTaskLaneType laneType) { return _lanes[int(laneType) - 1]; }

void FlowTaskService::Log() {
    for (const FlowTaskLane& lane : _lanes) lane.Log();
}

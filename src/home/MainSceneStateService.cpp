#include "home/MainSceneStateService.h"

#include "app/flow/FlowTaskService.h"

LockCounter& MainSceneStateService::FlowTaskConsumeLock() const {
    return FlowTaskService::Instance().GetConsumeLock(FlowTaskLaneType::MainScene);
}

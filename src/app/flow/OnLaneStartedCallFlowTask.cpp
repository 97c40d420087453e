#include "app/flow/OnLaneStartedCallFlowTask.h"

Routine OnLaneStartedCallFlowTask::Run() {
    if (_onLaneStartedAction) _onLaneStartedAction();
    co_return;
}

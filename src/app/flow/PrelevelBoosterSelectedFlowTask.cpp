#include "app/flow/PrelevelBoosterSelectedFlowTask.h"

#include "board/SpecialItemBoosterService.h"

Routine PrelevelBoosterSelectedFlowTask::Run() {
    SpecialItemBoosterService::Instance().SetSelectedPrelevelBoosters(_selectedPrelevelBoosters);
    co_return;
}

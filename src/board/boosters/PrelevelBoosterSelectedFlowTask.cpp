#include "board/boosters/PrelevelBoosterSelectedFlowTask.h"

#include "board/boosters/SpecialItemBoosterService.h"

Routine PrelevelBoosterSelectedFlowTask::Run() {
    SpecialItemBoosterService::Instance().SetSelectedPrelevelBoosters(_selectedPrelevelBoosters);
    co_return;
}

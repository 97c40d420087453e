#include "board/boosters/PrelevelBoosterSelectedFlowTask.h"

#include "board/boosters/SpecialItemBoosterService.h"
#include "board/loading/LevelDataService.h"
#include "level/GamePlaySceneUI.h"
#include "tutorials/GameTutorialService.h"

/// The panel exists already, but decides later whether it opens.
static bool IsPanelForThisLevel() {
    return GamePlaySceneUI::Instance().PrelevelBoosterPanelController &&
           !GameTutorialService::IsInGameBoosterTutorialLevel(LevelDataService::Instance().LevelNo);
}

Routine PrelevelBoosterSelectedFlowTask::Run() {
    if (IsPanelForThisLevel())
        SpecialItemBoosterService::Instance().SetSelectedPrelevelBoosters(_selectedPrelevelBoosters);
    co_return;
}

#include "level/ui/backgrounds/StrategyBackgroundController.h"

#include "level/ui/backgrounds/BackgroundController.h"

void StrategyBackgroundController::Describe(Description<StrategyBackgroundController>& d) {
    NOT_BUILT_YET("background of the champions league");
    FIELD(BackgroundController);
}
void StrategyBackgroundController::Initialize() { BackgroundController->SetSprite(GetBackground()); }

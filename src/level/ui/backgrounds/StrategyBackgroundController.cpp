#include "level/ui/backgrounds/StrategyBackgroundController.h"

#include "level/ui/backgrounds/BackgroundController.h"

void StrategyBackgroundController::Describe(Description<StrategyBackgroundController>& d) {
    FIELD(BackgroundController);
}
void StrategyBackgroundController::Initialize() { BackgroundController->SetSprite(GetBackground()); }

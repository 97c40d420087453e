#include "level/ui/backgrounds/MainBackgroundController.h"

#include "app/resources/ResourcesService.h"
#include "board/loading/LevelDataService.h"
#include "level/ui/backgrounds/BackgroundController.h"

REGISTER_COMPONENT(MainBackgroundController);

static constexpr int LastLevelOfFirstSet = 300;
static constexpr float Tint = 235.0f / 255;  // keeps it behind the board

void MainBackgroundController::Initialize() {
    StrategyBackgroundController::Initialize();
    BackgroundController->SetColor({Tint, Tint, Tint, 1});
}

Asset<Sprite> MainBackgroundController::GetBackgroundByType() const {
    return ResourcesService::Instance().GetBackgroundSprite(
        LevelDataService::Instance().LevelNo <= LastLevelOfFirstSet ? "001" : "003");
}

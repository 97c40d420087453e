#include "app/input/GamePlayInputManager.h"

#include "level/LevelStrategyService.h"

void GamePlayInputManager::OnEscapeButtonActivated() { LevelStrategyService::Instance().ShowLevelQuitDialog(); }

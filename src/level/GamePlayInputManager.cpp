#include "level/GamePlayInputManager.h"

#include "level/strategies/LevelStrategyService.h"

void GamePlayInputManager::OnEscapeButtonActivated() { LevelStrategyService::Instance().ShowLevelQuitDialog(); }

#include "level/win/AbstractWinLevel.h"

#include "analytics/LevelStatistics.h"
#include "board/goals/LevelMoveService.h"
#include "device/AudioService.h"
#include "level/strategies/LevelStrategyService.h"

void AbstractWinLevel::OnStart() {
    LevelStatistics::Instance().OnLevelWon(LevelMoveService::Instance().MovesDone);
    WinLevelAnimations =
        ScopeManager::LevelSessionScope()->CreateTask([this] { return PlayWinLevelAnimations(); }, false);
    AudioService::Instance().IncreaseStingerStop(0.4f);
}

void AbstractWinLevel::TryShowWinDialog() {
    if (std::exchange(WinDialogOpened, true)) return;
    LevelStrategyService::Instance().OnBeforeShowWinDialog();
    ShowWinDialog();
}

void AbstractWinLevel::DestroyAnimations() {
    if (WinLevelAnimations) WinLevelAnimations->Destroy();
}

#include "level/win/AbstractWinLevel.h"

#include "analytics/LevelStatistics.h"
#include "app/dialog/DialogService.h"
#include "board/GameManager.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "device/AudioService.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/AbstractLevelWonDialog.h"
#include "level/strategies/LevelStrategyService.h"
#include "level/ui/backgrounds/BackgroundController.h"

void AbstractWinLevel::OnStart() {
    LevelStatistics::Instance().OnLevelWon(LevelMoveService::Instance().MovesDone);
    WinLevelAnimations =
        ScopeManager::LevelSessionScope()->CreateTask([this] { return PlayWinLevelAnimations(); }, false);
    StopSong();
}

void AbstractWinLevel::StopSong() { AudioService::Instance().IncreaseStingerStop(0.4f); }

void AbstractWinLevel::TryShowWinDialog() {
    if (std::exchange(WinDialogOpened, true)) return;
    LevelStrategyService::Instance().OnBeforeShowWinDialog();
    ShowWinDialog();
}

bool AbstractWinLevel::IsBoardAtRest() {
    const StateService& state = StateService::Instance();
    return !state.LogicLock.IsLocked() && !state.FallLock.IsLocked() && !state.FallExist;
}

void AbstractWinLevel::RevealWonDialog(const std::string& templatePath) {
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    ui.PlayPanelHideAnimations();
    const auto stopGamePlay = [] { Level::Instance().GameManager->StopGamePlay(); };
    if (ui.BackgroundController)
        ScopeManager::GamePlayScope()->CreateTask(ui.BackgroundController->FadeOutRoutine(2), true, stopGamePlay);
    else
        stopGamePlay();
    DialogService::Instance().OpenDialog<AbstractLevelWonDialog>(templatePath);
}

void AbstractWinLevel::DestroyAnimations() {
    if (WinLevelAnimations) WinLevelAnimations->Destroy();
}

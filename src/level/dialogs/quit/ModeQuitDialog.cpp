#include "level/dialogs/quit/ModeQuitDialog.h"

#include "analytics/LevelStatistics.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "level/dialogs/ModeRetryDialog.h"

void ModeQuitDialog::Initialize() {
    AbstractLevelQuitDialog::Initialize();
    // The level can be lost behind this dialog. Until the next dialog opens, quitting would end it a second time.
    QuitButton->AssignLockCheck([] { return StateService::Instance().MainLoopLock.IsLocked(); });
    QuitButton->AssignAction(UserFlowAction::QuitButton, [this] { Quit(); });
}

void ModeQuitDialog::Quit() {
    BeforeQuit();
    LevelStatistics::Instance().SendLevelEnd(LevelEndReason::FailQuit);
    Level::Instance().GameManager->StopGamePlay();  // the level is over: falling items must not win or lose it again
    AfterQuit();
}

void ModeQuitDialog::AfterQuit() {
    Close({.animate = false, .changeUserFlowState = false});
    ModeRetryDialog::Open();
}

void ModeQuitDialog::LeaveForHome() {
    IgnoreTouches();  // the level stays open for a few frames
    SceneManager::Instance().OpenMainScene();
}

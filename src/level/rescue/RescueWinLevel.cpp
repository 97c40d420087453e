/*
 * Ends a won rescue level: the danger stops and Orvo starts his escape, then the board slides away
 * and the won dialog opens. The routine holds the logic lock through its waits and releases it
 * just before it tries to show the dialog.
 */
#include "level/rescue/RescueWinLevel.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "level/GamePlaySceneUI.h"
#include "level/rescue/RescueLevelService.h"
#include "level/rescue/dialogs/RescueLevelWonDialog.h"
#include "level/rescue/scene/RescueLevelContainer.h"

REGISTER_COMPONENT(RescueWinLevel);

void RescueWinLevel::OnStart() {
    AbstractWinLevel::OnStart();
    RescueLevelService::Instance().OnLevelWin();
    WinLevelAnimations->Start();
}

// The settings stay disabled, or the back key could give up a level that has been paid for.
Routine RescueWinLevel::PlayWinLevelAnimations() {
    LockHold logic = StateService::Instance().LogicLock.Hold();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    co_await Seconds(1);

    GamePlaySceneUI::Instance().PlayPanelHideAnimations();
    // The move takes 0.85 seconds and the wait below 1 second, so the board has left before the
    // dialog can open.
    MoveWorldXTo(Level::Instance().LevelContainer, CameraService::Instance().ScreenWidth, 0.85f)
        .SetEase(Ease::InBack)
        .SetOwner(this);
    co_await Seconds(1);

    logic.Release();
    TryShowWinDialog();
}

void RescueWinLevel::ShowWinDialog() {
    RescueLevelService::Instance().RescueLevelContainer->SetOrvoStatus(false);
    // Nothing in this class lowers this count again, unlike the hold in `PlayWinLevelAnimations`.
    StateService::Instance().MainLoopLock.Increase();
    OpenDialog<RescueLevelWonDialog>();
}

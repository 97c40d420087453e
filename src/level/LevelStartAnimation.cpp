/*
 * Plays the opening of a level as one sequence: the panels slide in vertically while the board
 * follows from the right. PlayShowAnimation is a coroutine, so its local lock holds last across
 * the wait, and the settings menu is enabled again once the sequence has been awaited.
 */
#include "level/LevelStartAnimation.h"

#include "app/camera/CameraService.h"
#include "app/util/LockHolds.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "device/AudioService.h"
#include "level/GamePlaySceneUI.h"

Routine LevelStartAnimation::PlayShowAnimation() {
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    const LockHolds locks(StateService::Instance().FallLock, StateService::Instance().InputLock);
    ui.SetSettingsMenuEnabled(false);

    SceneObject* const board = Level::Instance().LevelContainer.Get();
    board->SetLocalPosition(Vec3(CameraService::Instance().ScreenWidth, board->LocalPosition().y, 0));
    // An unfinished earlier sequence would go on moving the same objects.
    _showSequence.Kill();
    _showSequence = Sequence(GamePlaySceneUI::Scope()->ScopeObject());
    const auto slideIn = [this](Component* panel, float from) {
        if (!panel) return;
        const float y = panel->Object()->Position().y;
        // The panel is shifted at once and tweened back: one resting at 8 with from 5 starts at
        // 13.
        panel->Object()->SetY(y + from);
        _showSequence.Insert(0, MoveWorldYTo(panel, y, 0.5f).SetEase(Ease::OutBack));
    };
    slideIn(ui.TopPanelController.Get(), 5);
    slideIn(ui.BottomPanelController.Get(), -3);
    // Starts while the panels still move and ends at 0.8 s, which sets the length of the sequence.
    _showSequence.Insert(0.3f, MoveXTo(board, 0, 0.5f).SetEase(Ease::OutBack));
    AudioService::Instance().Play(AudioTag::Gameplay_UI_LevelAppearance);

    co_await _showSequence;
    ui.SetSettingsMenuEnabled(true);
}

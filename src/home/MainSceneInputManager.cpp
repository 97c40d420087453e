#include "home/MainSceneInputManager.h"

#include "app/dialog/DialogService.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "home/MainSceneCurtain.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/WaitingCharacterAnimationService.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/Panels.h"
#include "home/prompts/GameQuitDialog.h"

static constexpr float LeastDragDistance = 0.3f;
static constexpr float LeastSwipeDistance = 1;  // within one frame; a finger that taps may roll by less

static bool IsScreenCovered() {
    const WaitingCharacterAnimationService* const cover = WaitingCharacterAnimationService::Find();
    const MainSceneUI* const ui = MainSceneUI::Find();
    return (cover && cover->IsPlaying()) || (ui && ui->MainSceneCurtain && ui->MainSceneCurtain->HidesEpisodeChange());
}

void MainSceneInputManager::OnEscapeButtonActivated() {
    if (!IsScreenCovered()) OpenDialog<GameQuitDialog>();
}

// ---- dragging the pages ----

/// An open task title ends with a tap beside it, which another page would cover.
static bool CanTurnPages(const MainSceneBottomPanel& bar) {
    return bar.IsAtRest() && !IsScreenCovered() && !DialogService::Instance().IsAnyActiveDialog() &&
           !MainSceneStateService::Instance().ArePagesLocked() &&
           !StarTaskButtonService::Instance().TaskInfoCounter.IsLocked();
}

static MainSceneBottomPanel* FindBottomPanel() {
    const MainSceneUI* const ui = MainSceneUI::Find();
    return ui && ui->Panels ? ui->Panels->BottomPanel.Get() : nullptr;
}

void MainSceneInputManager::TouchStarted(Vec3 touchPosition) {
    EndDrag(_lastTouchX);  // the previous touch never ended
    const MainSceneBottomPanel* const bar = FindBottomPanel();
    if (bar && touchPosition.y < bar->GetSafePoint() && !CheckInputIsLocked() && CanTurnPages(*bar))
        _drag = Drag::Possible;
    _lastTouchX = touchPosition.x;
    SceneInputManager::TouchStarted(touchPosition);
}

void MainSceneInputManager::TouchMoved(Vec3 touchPosition) {
    MainSceneBottomPanel* const bar = FindBottomPanel();
    if (_drag == Drag::None || !bar) return SceneInputManager::TouchMoved(touchPosition);
    if (_drag == Drag::Possible) {
        const float way = touchPosition.x - _lastTouchX;
        if (std::abs(way) < LeastDragDistance) return SceneInputManager::TouchMoved(touchPosition);
        _lastTouchX += std::copysign(LeastDragDistance, way);  // the pages begin to move without a jump
        SceneInputManager::TouchCancelled(touchPosition);      // a drag must not press the button under the finger
        _drag = Drag::Running;
        bar->StartScroll();
    }
    bar->Scroll(touchPosition.x - std::exchange(_lastTouchX, touchPosition.x));
}

bool MainSceneInputManager::EndDrag(float touchX) {
    MainSceneBottomPanel* const bar = FindBottomPanel();
    const bool isRunning = std::exchange(_drag, Drag::None) == Drag::Running;
    if (isRunning && bar) bar->EndScroll(touchX - _lastTouchX);
    return isRunning;
}

void MainSceneInputManager::TouchEnded(Vec3 touchPosition) {
    // A quick swipe may end before a frame has seen it move.
    if (_drag == Drag::Possible && std::abs(touchPosition.x - _lastTouchX) > LeastSwipeDistance)
        TouchMoved(touchPosition);
    if (!EndDrag(touchPosition.x)) SceneInputManager::TouchEnded(touchPosition);
}
void MainSceneInputManager::TouchCancelled(Vec3 touchPosition) {
    if (!EndDrag(touchPosition.x)) SceneInputManager::TouchCancelled(touchPosition);
}

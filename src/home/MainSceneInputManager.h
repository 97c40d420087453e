#pragma once

#include "app/input/SceneInputManager.h"

/// The input manager of the home scene: the back key asks whether to quit, and dragging along the page bar moves the
/// pages.
class MainSceneInputManager final : public SceneInputManager {
public:
    void TouchStarted(Vec3 touchPosition) override;
    void TouchMoved(Vec3 touchPosition) override;
    void TouchEnded(Vec3 touchPosition) override;
    void TouchCancelled(Vec3 touchPosition) override;

protected:
    void OnEscapeButtonActivated() override;
    void OnTouchStartedWithoutHit(Vec3 touchPosition) override {}
    void OnTouchEndWithoutHit(Vec3 touchPosition) override {}

private:
    enum class Drag { None, Possible, Running };
    /// True when the drag took the touch.
    bool EndDrag(float touchX);

    Drag _drag = Drag::None;
    float _lastTouchX = 0;  // while a drag is possible: where it began
};

#pragma once

#include "app/ui/touch/InteractableObject.h"

/// Turns the strokes of a finger into points and lines. All positions are in the world.
class DrawableArea : public InteractableObject {
public:
    static void Describe(Description<DrawableArea>& d) { d.Base<InteractableObject>(); }

    void SetLayer() override { SetTouchLayer(InteractableAllLayerName); }
    void OnStart() override;

protected:
    virtual void Initialize() = 0;
    virtual void Draw(Vec2 point) = 0;
    virtual void Draw(Vec2 start, Vec2 end) = 0;
    virtual void DrawStopped(Vec2 point) = 0;

private:
    void OnDraw(Vec2 point);
    void OnDrawEnded(Vec2 point);

    std::optional<Vec2> _lastDrawnPoint;  // set during a stroke
};

#include "home/daily_bonus/DrawableArea.h"

void DrawableArea::OnStart() {
    Initialize();
    Listen(OnTouchStarted, [this](Vec2 point) {
        _lastDrawnPoint.reset();
        OnDraw(point);
    });
    Listen(OnTouchMoved, [this](Vec2 point) { OnDraw(point); });
    Listen(OnTouchEnded, [this](Vec2 point) { OnDrawEnded(point); });
    Listen(OnTouchCancelled, [this](Vec2 point) { OnDrawEnded(point); });
}

void DrawableArea::OnDraw(Vec2 point) {
    if (const std::optional<Vec2> last = std::exchange(_lastDrawnPoint, point))
        Draw(*last, point);
    else
        Draw(point);
}

void DrawableArea::OnDrawEnded(Vec2 point) {
    DrawStopped(point);
    _lastDrawnPoint.reset();
}

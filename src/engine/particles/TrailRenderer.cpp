/*
 * Remembers where the object has been and draws that path as a ribbon of quads. Each late update
 * drops expired points, then adds a point or moves the newest one along. Drawing turns every point
 * into a left and a right corner, with width and color taken from its age, and joins neighbors.
 * The points, oldest first, are the state that links these steps; disabling clears them, so a
 * trail never spans a pause.
 */
#include "engine/render/Bounds.h"
#include "engine/render/Brush.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(TrailRenderer);

static constexpr float ShortestStep = 0.03f;  // units between two points

void TrailRenderer::Describe(Description<TrailRenderer>& d) {
    d.Base<RendererBase>();
    FIELD(_sprite).Optional();
    FIELDS(_lifetime, _width, _widthOverLength, _colorOverLength, _emitting);
}

void TrailRenderer::OnDisable() {
    RendererBase::OnDisable();
    Clear();
}

void TrailRenderer::LateUpdate() {
    const double now = Time::Game();
    // Runs even when not emitting, so that a trail that was switched off still runs out.
    std::erase_if(_points, [&](const Point& point) { return now - point.time > _lifetime; });
    if (!_emitting) return;
    // The newest point travels with the object; it stays behind once it is far enough from the one before.
    const Point here{Object()->Position().XY(), now};
    // Measured from the second newest point, since the newest moves along and would always be
    // close. With points at 0 and 0.02, an object at 0.025 moves the last point; at 0.04 it leaves
    // it behind and adds another.
    if (_points.size() >= 2 && Distance(_points[_points.size() - 2].place, here.place) < ShortestStep)
        _points.back() = here;
    else
        _points.push_back(here);
}

Rect TrailRenderer::Bounds() const {
    // Half the width in both directions covers the ribbon whichever way it runs.
    const Vec2 position = Object()->Position().XY(), reach(_width / 2, _width / 2);
    Rect bounds{position - reach, position + reach};
    for (const Point& point : _points) bounds = bounds.Joined({point.place - reach, point.place + reach});
    return bounds;
}

void TrailRenderer::Draw(DrawList& list) {
    const size_t count = _points.size();
    if (count < 2 || _color.a <= 0 || !Bounds().Overlaps(list.VisibleArea())) return;
    const Sprite* const sprite = _sprite.Get();
    const Sprite::Corner start = sprite ? sprite->VisibleQuad().texture[0] : Sprite::Corner{0, 65535},
                         end = sprite ? sprite->VisibleQuad().texture[2] : Sprite::Corner{65535, 0};
    Brush brush(sprite, _material.Get(), _color);
    // One quad for each gap, so the loop below must write exactly four vertices per gap: 5 points
    // make 4 quads and 16 vertices.
    DrawList::Vertex* vertex = brush.Add(list, int(count) - 1);
    const double now = Time::Game();

    // Runs from the tail (0) to the object (1). By default the tail is narrow and transparent.
    struct Edge {
        Vec2 left, right;
        float along;
        Color color;
    };
    const auto edgeAt = [&](size_t i) {
        // Measured by age, not distance: with a lifetime of 2 seconds, a point 0.5 seconds old is
        // at 0.75. The lower limit guards against a lifetime of zero.
        const float along = 1 - std::min(float(now - _points[i].time) / std::max(_lifetime, 0.001f), 1.f);
        // The direction runs from the previous point to the next, or to the point itself at either
        // end. Both quads at a point thus share one edge, and bends show no gaps.
        const Vec2 way = (_points[std::min(i + 1, count - 1)].place - _points[i ? i - 1 : 0].place).Normalized();
        const float width = _width * (_widthOverLength.Keys().empty() ? along : _widthOverLength.Evaluate(along));
        const Vec2 side = Vec2(-way.y, way.x) * (width / 2);
        const Color color = _colorOverLength.Keys().empty() ? Color(1, 1, 1, along) : _colorOverLength.Evaluate(along);
        return Edge{_points[i].place + side, _points[i].place - side, along, _color * color};
    };
    const auto put = [&](const Edge& edge, bool left) {
        brush.SetColor(edge.color);
        brush.Put(*vertex++, left ? edge.left : edge.right,
                  {uint16_t(Lerp(start.x, end.x, edge.along)), left ? end.y : start.y},
                  {DrawList::Uv(edge.along), uint16_t(left ? 65535 : 0)});
    };
    Edge from = edgeAt(0);
    for (size_t i = 1; i < count; ++i) {
        const Edge to = edgeAt(i);
        // Goes around the quad: right and left of the older edge, then left and right of the
        // newer.
        put(from, false);
        put(from, true);
        put(to, true);
        put(to, false);
        from = to;
    }
}

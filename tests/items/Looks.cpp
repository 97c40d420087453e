/*
 * Turns the drawn state of an object and what lies below it into text that a test can search or
 * compare. Each active, enabled renderer with a sprite gives one line, with its corners converted
 * through world space.
 */
#include "items/Looks.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/util/Format.h"

std::string Looks(const SceneObject& object) {
    std::string looks;
    // Measured from the parent, an item gives the same text wherever the board is at the moment.
    // Without a parent, world coordinates are used.
    const SceneObject* const board = object.Parent();  // which may be shaking
    const auto place = [board](const SceneObject& part, Vec2 corner) {
        const Vec2 inWorld = part.LocalToWorld(corner);
        return board ? board->WorldToLocal(inWorld) : inWorld;
    };
    for (const SpriteRenderer* const renderer : object.GetComponentsBelow<SpriteRenderer>(Inactive::Skip)) {
        if (!renderer->IsEnabled() || !renderer->GetSprite()) continue;
        const Rect area = renderer->LocalBounds();
        const Vec2 foot = place(*renderer->Object(), area.min), head = place(*renderer->Object(), area.max);
        const Color color = renderer->GetColor();
        looks += Format("{0} {1} {2:F2} {3:F2} {4:F2} {5:F2} colour {6:F2} {7:F2} {8:F2} {9:F2} order {10}\n",
                        renderer->Object()->Name(), renderer->GetSprite()->Path(), foot.x, foot.y, head.x, head.y,
                        color.r, color.g, color.b, color.a, renderer->Order());
    }
    return looks;
}

#include "items/Looks.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/util/Format.h"

std::string Looks(const SceneObject& object) {
    std::string looks;
    for (const SpriteRenderer* const renderer : object.GetComponentsBelow<SpriteRenderer>(Inactive::Skip)) {
        if (!renderer->IsEnabled() || !renderer->GetSprite()) continue;
        const Rect area = renderer->LocalBounds();
        const Vec2 foot = renderer->Object()->LocalToWorld(area.min), head = renderer->Object()->LocalToWorld(area.max);
        const Color color = renderer->GetColor();
        looks += Format("{0} {1} {2:F2} {3:F2} {4:F2} {5:F2} colour {6:F2} {7:F2} {8:F2} {9:F2} order {10}\n",
                        renderer->Object()->Name(), renderer->GetSprite()->Path(), foot.x, foot.y, head.x, head.y,
                        color.r, color.g, color.b, color.a, renderer->Order());
    }
    return looks;
}

/*
 * Builds mask objects from sprites, and puts a rounded rectangle together from a centre, four edge
 * strips and a corner for each diagonal. The parts hang below one root and lie around its origin,
 * so the caller can move the whole by moving the root.
 */
#include "app/ui/MaskUtil.h"

#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "app/util/Direction.h"
#include "engine/render/SpriteRenderer.h"

static SceneObject* CreateMask(std::string name, SceneObject* parent, Asset<Sprite> sprite) {
    SceneObject* const object = CreateObject(std::move(name), parent);
    object->AddComponent<SpriteMask>()->SetSprite(std::move(sprite));
    return object;
}

SceneObject* MaskUtil::CreateSquareMask(std::string name, SceneObject* parent) {
    return CreateMask(std::move(name), parent, ResourcesService::Instance().GetSquareSprite());
}
SceneObject* MaskUtil::CreateRoundedCornerMask(SceneObject* parent) {
    return CreateMask("Corner", parent, ResourcesService::Instance().GetMaskSprite("rounded_corner_mask"));
}

SceneObject* MaskUtil::CreateRoundedMask(Vec2 size, float c) {
    if (size.x < 2 * c && size.y < 2 * c) {
        LogManager::LogWarning(LogTag::Debug, "Rounded mask size can not be lower than corners");
        return nullptr;
    }
    SceneObject* const root = CreateObject("RoundedMask");
    // For a size of 10 by 6 and a `c` of 1, `inner` is 8 by 4 and `edge` is (4.5, 2.5). The right
    // strip then spans x from 4 to 5 and meets the centre, which ends at 4. This counts on sprites
    // one unit in size, because the sizes are applied as scales.
    const Vec2 inner = size - Vec2(2 * c, 2 * c),
               edge = (size - Vec2(c, c)) * 0.5f;  // where the middles of edges and corners lie
    struct Part {
        const char* name;
        Vec2 position, scale;
    };
    for (const auto& [name, position, scale] :
         {Part{"Center", {0, 0}, inner}, Part{"Up", {0, edge.y}, {inner.x, c}},
          Part{"Right", {edge.x, 0}, {c, inner.y}}, Part{"Down", {0, -edge.y}, {inner.x, c}},
          Part{"Left", {-edge.x, 0}, {c, inner.y}}}) {
        SceneObject* const part = CreateSquareMask(name, root);
        part->SetLocalPosition(position);
        part->SetLocalScale(scale);
    }
    for (const Direction diagonal : DirectionExtensions::DiagonalDirections) {
        // With a side of (-1, 1) and the numbers above, the corner goes to (-4.5, 2.5) with a
        // scale of (-1, 1). The negative scale flips it, so one sprite serves for every corner.
        const Vec2 side = DirectionExtensions::Vector2(diagonal);
        SceneObject* const corner = CreateRoundedCornerMask(root);
        corner->SetLocalPosition(edge * side);
        corner->SetLocalScale(side * c);  // mirrored into its corner
    }
    return root;
}

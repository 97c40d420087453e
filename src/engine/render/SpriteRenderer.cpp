/*
 * Draws sprites, sprite masks and plain quads through a Brush that writes to the DrawList. A
 * sprite renderer drops out when it has nothing to show, lies outside the area that counts for its
 * page, or waits for that page; otherwise it is drawn whole or in parts by its draw mode. Bounds
 * are worked out around the pivot in local space and then taken to the world, and the culling uses
 * them. Masks skip these tests and have their own scene list.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/core/World.h"
#include "engine/render/Bounds.h"
#include "engine/render/Brush.h"
#include "engine/render/Material.h"
#include "engine/render/PagePreload.h"
#include "engine/render/pipeline/SceneLists.h"

REGISTER_COMPONENT(SpriteRenderer);
REGISTER_COMPONENT(SpriteMask);
REGISTER_COMPONENT(MeshRenderer);

// ---- sprites ----

void SpriteRenderer::Describe(Description<SpriteRenderer>& d) {
    d.Base<RendererBase>();
    FIELD(_sprite).Optional();
    FIELDS(_drawMode, _size, _flipX, _flipY);
}

Vec2 SpriteRenderer::Size() const {
    // A zero size counts as not set, so a sliced or tiled renderer then falls back to the sprite's
    // size.
    if (_drawMode != DrawMode::Simple && _size != Vec2()) return _size;
    return _sprite ? _sprite->Size() : Vec2();
}

Rect SpriteRenderer::LocalBounds() const {
    if (!_sprite) return {};
    const Vec2 size = Size(), authored = _sprite->Size(), pivot = _sprite->Pivot();
    // The pivot keeps its share of the size: authored 2 by 2 with pivot (1, 0.5), shown at 4 by 2,
    // starts at (-2, -0.5). An empty authored size would divide by zero, so it starts at the
    // pivot.
    const Vec2 origin = authored.x > 0 && authored.y > 0
                            ? Vec2(-pivot.x / authored.x * size.x, -pivot.y / authored.y * size.y)
                            : Vec2();
    Rect bounds{origin, origin + size};
    // Mirroring about the pivot swaps the ends, so min stays below max: -1 to 3 becomes -3 to 1.
    if (_flipX) bounds = {{-bounds.max.x, bounds.min.y}, {-bounds.min.x, bounds.max.y}};
    if (_flipY) bounds = {{bounds.min.x, -bounds.max.y}, {bounds.max.x, -bounds.min.y}};
    return bounds;
}

Rect SpriteRenderer::Bounds() const { return BoundsInWorld(Object()->ToWorld(), LocalBounds()); }

static bool LoadsOnlyOnScreen = false;
static const EngineReset loadEverywhere([] { LoadsOnlyOnScreen = false; });

void LoadPagesOnlyOnScreen(bool isOn) { LoadsOnlyOnScreen = isOn; }

/// Panels wait just above and below the screen before they slide in.
static Rect WithWaitingRoom(const Rect& screen) {
    // A screen 8 units high gains 2 above and 2 below; its width stays the same.
    const Vec2 room(0, screen.Height() / 4);
    return {screen.min - room, screen.max + room};
}

void SpriteRenderer::Draw(DrawList& list) {
    const Sprite* const sprite = _sprite.Get();
    if (!sprite || _color.a <= 0) return;
    // Whole backdrops are too large to be loaded before they are seen.
    const SpritePage* const page = Textures::PageOf(*sprite).get();
    if (page && !page->isShared && !Bounds().Overlaps(list.VisibleArea())) return;
    // Sprites on shared pages get this far even when off screen, and are dropped here only while
    // the switch is on.
    if (page && LoadsOnlyOnScreen && !Bounds().Overlaps(WithWaitingRoom(list.VisibleArea()))) return;
    if (page && IsPageOnItsWay(Textures::PageOf(*sprite))) return;
    const Affine& world = Object()->ToWorld();
    const Vec2 mirror(_flipX ? -1.f : 1.f, _flipY ? -1.f : 1.f);
    if (!_material && _drawMode == DrawMode::Simple)
        return Brush(sprite, nullptr, _color).DrawWhole(list, world, *sprite, mirror);  // the most common case
    const Brush brush(sprite, _material.Get(), _color);
    if (brush.IsClear()) return;
    if (_drawMode == DrawMode::Simple)
        brush.DrawWhole(list, world, *sprite, mirror);
    else
        brush.DrawInParts(list, world, *sprite, _drawMode, Size(), mirror);
}

// ---- masks ----

void SpriteMask::Describe(Description<SpriteMask>& d) {
    d.Base<Sortable>();
    FIELD(_sprite).Optional();
    FIELDS(_size, _cutoff, _hasRange, _backLayer, _backOrder, _frontLayer, _frontOrder);
}

// Also switches the range on, which the setters for a single end do not. An Unset layer id follows
// the mask's own layer.
void SpriteMask::SetRange(int backLayerId, int backOrder, int frontLayerId, int frontOrder) {
    _hasRange = true;
    _backLayer.id = backLayerId;
    _backOrder = backOrder;
    _frontLayer.id = frontLayerId;
    _frontOrder = frontOrder;
}

void SpriteMask::OnEnable() { SceneLists::Get().masks.Add(this); }
void SpriteMask::OnDisable() { SceneLists::Get().masks.Remove(this); }

void SpriteMask::Draw(DrawList& list) const {
    if (!_sprite) return;
    const Brush brush = Brush::ForMask(*_sprite, _cutoff);
    if (_size == Vec2())
        brush.DrawWhole(list, Object()->ToWorld(), *_sprite, {1, 1});
    else
        brush.DrawInParts(list, Object()->ToWorld(), *_sprite, DrawMode::Sliced, _size, {1, 1});
}

// ---- meshes ----

void MeshRenderer::Describe(Description<MeshRenderer>& d) { d.Base<RendererBase>(); }

Rect MeshRenderer::Bounds() const { return BoundsInWorld(Object()->ToWorld(), {{-0.5f, -0.5f}, {0.5f, 0.5f}}); }

void MeshRenderer::Draw(DrawList& list) {
    const Brush brush(nullptr, _material.Get(), _color);
    if (brush.IsClear() || !Bounds().Overlaps(list.VisibleArea())) return;
    const Affine& world = Object()->ToWorld();
    DrawList::Vertex* vertex = brush.Add(list, 1);
    for (const auto& [x, y] : {std::pair{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
        // Texture v counts from the upper edge and place from the lower: the lower left corner
        // gets 65535 in the first and 0 in the second.
        const uint16_t u = uint16_t(x * 65535), v = uint16_t(y * 65535);
        brush.Put(*vertex++, world.Apply({float(x) - 0.5f, float(y) - 0.5f}), {u, uint16_t(65535 - v)}, {u, v});
    }
}

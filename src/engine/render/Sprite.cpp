/*
 * Loads sprites by path from the atlas index of the packaged folder. A static registration hands
 * SpriteLoader::Load to the AssetStore; a load finds its entry, shares the page with other live
 * sprites on it and precomputes the quad to be drawn. The opened atlas and its weak page
 * references are shared state, renewed when the packaged folder changes.
 */
#include "engine/render/Sprite.h"

#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/render/SpriteLoader.h"
#include "engine/render/Textures.h"
#include "engine/render/pipeline/DrawList.h"

namespace {

struct OpenedAtlas {
    std::string folder;
    SpriteAtlas atlas;
    std::vector<std::weak_ptr<SpritePage>> pages;
};

OpenedAtlas& Opened() {
    static auto* opened = new OpenedAtlas();
    if (const std::string& folder = Files::PackagedFolder(); opened->folder != folder) {
        // Stored before opening, so a failed Open is logged once and not tried again until the
        // folder changes.
        opened->folder = folder;
        if (!opened->atlas.Open(folder)) EngineLog::Error("no sprite atlas in " + folder);
        // Forgets the pages of the previous folder; sprites loaded from it still hold theirs.
        opened->pages.assign(opened->atlas.Pages().size(), {});
    }
    return *opened;
}

const struct Registration {
    Registration() { AssetStore::RegisterKind(typeid(Sprite), SpriteLoader::Load); }
} registration;

}  // namespace

const SpriteAtlas& SpriteLoader::Atlas() { return Opened().atlas; }

std::shared_ptr<AssetObject> SpriteLoader::Load(const std::string& path) {
    OpenedAtlas& opened = Opened();
    const SpriteAtlas::Entry* const entry = opened.atlas.Find(path);
    if (!entry) return nullptr;
    const SpriteAtlas::Page& page = opened.atlas.Pages()[size_t(entry->page)];
    std::shared_ptr<SpritePage> texture = opened.pages[size_t(entry->page)].lock();
    if (!texture)
        opened.pages[size_t(entry->page)] = texture =
            std::make_shared<SpritePage>(entry->page, page.width, page.height, page.single);

    auto sprite = std::make_shared<Sprite>();
    sprite->_size = entry->size;
    sprite->_pivot = entry->pivot;
    sprite->_visible = entry->visible;
    sprite->_pixelsPerUnit = entry->pixelsPerUnit;
    sprite->_textureSize = {float(texture->textureWidth), float(texture->textureHeight)};
    sprite->_pixelRect = {{float(entry->x), float(entry->y)},
                          {float(entry->x + entry->width), float(entry->y + entry->height)}};
    sprite->_slices = {entry->slices.left, entry->slices.top, entry->slices.right, entry->slices.bottom};
    // UvRect divides the pixel rectangle by the texture size, so both must be set before this.
    const Rect uv = sprite->UvRect(), visible = entry->visible;
    // For a size of 4 by 2 and a visible part from (1, 0) to (3, 1), place runs from (0.25, 0) to
    // (0.75, 0.5).
    const Rect place{{visible.min.x / entry->size.x, visible.min.y / entry->size.y},
                     {visible.max.x / entry->size.x, visible.max.y / entry->size.y}};
    sprite->_quad = {.center = visible.Center() - entry->pivot, .half = visible.Size() * 0.5f};
    for (int i = 0; i < 4; ++i) {
        // Corners 0 to 3 go lower left, upper left, upper right, lower right. Texture v counts
        // downwards, so the top takes uv.min.y but place.max.y.
        const bool right = i >= 2, top = i == 1 || i == 2;
        sprite->_quad.texture[i] = {DrawList::Uv(right ? uv.max.x : uv.min.x), DrawList::Uv(top ? uv.min.y : uv.max.y)};
        sprite->_quad.place[i] = {DrawList::Uv(right ? place.max.x : place.min.x),
                                  DrawList::Uv(top ? place.max.y : place.min.y)};
    }
    sprite->_page = entry->page;
    sprite->_texture = std::move(texture);
    return sprite;
}

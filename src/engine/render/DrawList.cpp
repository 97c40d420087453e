#include "engine/render/DrawList.h"

#include "engine/render/Shaders.h"
#include "engine/render/Sprite.h"
#include "engine/render/Textures.h"

DrawList::Vertex* DrawList::Add(const Look& look, int quads) {
    const uint32_t count = uint32_t(std::max(quads, 0));
    if (_quads + count > _capacity) MakeRoom(count);
    _runs.push_back({.firstQuad = _quads, .quads = count, .material = look.material,
                     .texture = look.sprite ? Textures::Of(*look.sprite).texture : look.texture ? Textures::Of(*look.texture) : Textures::White,
                     .shader = look.material ? uint8_t(Shaders::Of(*look.material)) : look.shader});
    Vertex* const vertices = _vertices + size_t(_quads) * 4;
    _quads += count;
    return vertices;
}

uint8_t DrawList::LayerOf(const Sprite& sprite) { return Textures::Of(sprite).layer; }

void DrawList::MakeRoom(uint32_t quads) {
    _capacity = std::max({uint32_t(256), _capacity * 2, _quads + quads});
    std::vector<Vertex> larger(size_t(_capacity) * 4);
    if (_quads > 0) std::memcpy(larger.data(), _vertices, size_t(_quads) * 4 * sizeof(Vertex));
    _ownMemory = std::move(larger);
    _vertices = _ownMemory.data();
}

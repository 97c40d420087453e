/*
 * Resolves a look to texture, shader and material, and makes room for vertices. A sprite goes
 * before a plain texture; with neither, the texture is white.
 */
#include "engine/render/DrawList.h"

#include "engine/render/Shaders.h"
#include "engine/render/Sprite.h"
#include "engine/render/Textures.h"

DrawList::Vertex* DrawList::Add(const Look& look, int quads) {
    const uint16_t texture = look.sprite ? Textures::Of(*look.sprite).texture : look.texture ? Textures::Of(*look.texture) : Textures::White;
    return Add(uint32_t(std::max(quads, 0)), texture, look.material ? uint8_t(Shaders::Of(*look.material)) : look.shader, look.material);
}

uint8_t DrawList::LayerOf(const Sprite& sprite) { return Textures::Of(sprite).layer; }

void DrawList::MakeRoom(uint32_t quads) {
    if (_runCount == _runs.size()) _runs.resize(std::max<size_t>(256, _runs.size() * 2));
    if (_quads + quads <= _capacity) return;
    // At least doubles: 250 quads plus 20 at a capacity of 256 give 512. The old vertices are
    // copied before `_ownMemory` is replaced, since that may free them.
    _capacity = std::max({uint32_t(256), _capacity * 2, _quads + quads});
    std::vector<Vertex> larger(size_t(_capacity) * 4);
    if (_quads > 0) std::memcpy(larger.data(), _vertices, size_t(_quads) * 4 * sizeof(Vertex));
    _ownMemory = std::move(larger);
    _vertices = _ownMemory.data();
}

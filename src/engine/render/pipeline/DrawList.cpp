/*
 * Hands out vertex space for quads and records each request as a run, switching to its own growing
 * memory when the current space is full.
 */
#include "engine/render/pipeline/DrawList.h"

#include "engine/render/Textures.h"
#include "engine/render/pipeline/Shaders.h"

DrawList::Vertex* DrawList::Add(const Look& look, int quads) {
    const uint16_t texture = look.texture ? Textures::Of(*look.texture) : Textures::White;
    return Add(uint32_t(std::max(quads, 0)), texture,
               look.material ? uint8_t(Shaders::Of(*look.material)) : look.shader, look.material);
}

void DrawList::MakeRoom(uint32_t quads) {
    if (_runCount == _runs.size()) _runs.resize(std::max<size_t>(256, _runs.size() * 2));
    if (_quads + quads <= _capacity) return;
    // Quads already written to memory other than its own aren't copied over, so the list is marked
    // incomplete. Growing its own memory keeps them.
    _isCutShort |= _vertices && _vertices != _ownMemory.data();
    _capacity = std::max({uint32_t(256), _capacity * 2, _quads + quads});
    _ownMemory.resize(size_t(_capacity) * 4);
    _vertices = _ownMemory.data();
}

void DrawList::UseOwnMemory() {
    _vertices = _ownMemory.data();
    _capacity = uint32_t(_ownMemory.size() / 4);
}

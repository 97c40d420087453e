#include "engine/render/Batches.h"

void Batches::Clear() {
    _batches.clear();
    _indexCount = 0;
    _heldSet = -1;
    _value = 0;
    _clearNext = false;
}

void Batches::TakeNextValue(int set) {
    _heldSet = set;
    _clearNext = _value == 255;
    _value = _clearNext ? 1 : uint8_t(_value + 1);
}

void Batches::Add(const DrawList::Run& run, Stencil stencil, uint8_t value) {
    const size_t count = size_t(run.quads) * 6;
    if (_indexCount + count > _indices.size()) _indices.resize(std::max(_indices.size() * 2, _indexCount + count));
    uint32_t* to = _indices.data() + _indexCount;
    for (uint32_t vertex = run.firstQuad * 4, end = vertex + run.quads * 4; vertex < end; vertex += 4, to += 6) {
        to[0] = vertex;
        to[1] = vertex + 1;
        to[2] = vertex + 2;
        to[3] = vertex;
        to[4] = vertex + 2;
        to[5] = vertex + 3;
    }
    const uint32_t first = uint32_t(_indexCount);
    _indexCount += count;

    if (!_batches.empty() && !_clearNext) {
        Batch& last = _batches.back();
        if (last.texture == run.texture && last.shader == run.shader && last.material == run.material && last.stencil == stencil && last.value == value) {
            last.indexCount += uint32_t(count);
            return;
        }
    }
    _batches.push_back({.material = run.material, .firstIndex = first, .indexCount = uint32_t(count), .texture = run.texture, .shader = run.shader,
                        .stencil = stencil, .value = value, .clearsStencil = std::exchange(_clearNext, false)});
}

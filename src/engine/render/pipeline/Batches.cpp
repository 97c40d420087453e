/*
 * Cuts the frame's quads into index ranges: Begin resets the state, each added run extends the
 * last batch or opens another, and End fixes the last batch's length.
 */
#include "engine/render/pipeline/Batches.h"

#include <utility>

void Batches::Begin(size_t quads) {
    _batches.clear();
    _indexCount = 0;
    // Makes the first run open a batch, even if it matches the look left over from the previous
    // frame.
    _isValueNew = true;
    _heldSet = -1;
    _value = 0;
    _clearNext = false;
    if (quads * 6 > _indices.size()) MakeRoom(quads);
}

void Batches::MakeRoom(size_t quads) { _indices.resize(std::max(_indices.size() * 2, _indexCount + quads * 6)); }

void Batches::TakeNextValue(int set) {
    _heldSet = set;
    // After 255 comes 1 again, and the next batch clears the stencil so that old marks of 1 don't
    // count.
    _clearNext = _value == 255;
    _value = _clearNext ? 1 : uint8_t(_value + 1);
    _isValueNew = true;
}

void Batches::StartBatch(const DrawRun& run, Stencil stencil) {
    End();
    _material = run.material;
    _texture = run.texture;
    _shader = run.shader;
    _stencil = stencil;
    _isValueNew = false;
    _batches.push_back({.material = run.material,
                        .firstIndex = uint32_t(_indexCount),
                        .indexCount = 0,
                        .texture = run.texture,
                        .shader = run.shader,
                        .stencil = stencil,
                        .value = _value,
                        .clearsStencil = std::exchange(_clearNext, false)});
}

void Batches::End() {
    if (!_batches.empty()) _batches.back().indexCount = uint32_t(_indexCount) - _batches.back().firstIndex;
}

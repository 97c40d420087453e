#pragma once

#include <span>
#include <vector>

#include "engine/render/pipeline/DrawRun.h"

/// Splits a frame into draw calls. Consecutive quads with the same texture, shader, material and mask share one.
class Batches {
public:
    enum class Stencil : uint8_t {
        Off,
        Write,    // a mask writes `value`
        Equal,    // drawn where the stencil equals `value`
        Differs,  // drawn where the stencil differs from `value`
    };
    struct Batch {
        const Material* material;
        uint32_t firstIndex, indexCount;
        uint16_t texture;
        uint8_t shader;
        Stencil stencil;
        uint8_t value;
        bool clearsStencil;  // clear first, because all stencil values are used up
    };

    /// `quads`: how many there will be, without masks.
    void Begin(size_t quads);
    void Add(const DrawRun& run) { Add(run, Stencil::Off); }
    /// `set` names a group of masks, `forEachMask` hands over their shapes. Each set in turn gets a stencil value of
    /// its own, which spares clearing.
    void AddMasked(const DrawRun& run, int set, const auto& forEachMask) {
        if (set != _heldSet) {
            TakeNextValue(set);
            forEachMask([this](const DrawRun& mask) { Add(mask, Stencil::Write); });
        }
        Add(run, run.maskInteraction == MaskInteraction::Inside ? Stencil::Equal : Stencil::Differs);
    }
    void End();

    std::span<const Batch> All() const { return _batches; }
    std::span<const uint32_t> Indices() const { return {_indices.data(), _indexCount}; }

private:
    void Add(const DrawRun& run, Stencil stencil) {
        if (run.texture != _texture || run.shader != _shader || run.material != _material || stencil != _stencil ||
            _isValueNew)
            StartBatch(run, stencil);
        if (_indexCount + run.quads * 6 > _indices.size()) MakeRoom(run.quads);
        uint32_t* to = _indices.data() + _indexCount;
        _indexCount += run.quads * 6;
        uint32_t vertex = run.firstQuad * 4;
#pragma clang loop unroll(disable) vectorize(disable)  // mostly a single quad
        for (uint32_t* const end = _indices.data() + _indexCount; to != end; vertex += 4) {
            *to++ = vertex;
            *to++ = vertex + 1;
            *to++ = vertex + 2;
            *to++ = vertex;
            *to++ = vertex + 2;
            *to++ = vertex + 3;
        }
    }
    void StartBatch(const DrawRun& run, Stencil stencil);
    void MakeRoom(size_t quads);
    void TakeNextValue(int set);

    std::vector<Batch> _batches;
    std::vector<uint32_t> _indices;  // never shrinks; only the first `_indexCount` are valid
    size_t _indexCount = 0;

    // State of the batch being filled.
    const Material* _material = nullptr;
    uint16_t _texture = 0;
    uint8_t _shader = 0;
    Stencil _stencil = Stencil::Off;
    bool _isValueNew = true;

    int _heldSet = -1;  // the mask set that is in the stencil buffer
    uint8_t _value = 0;
    bool _clearNext = false;
};

#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Sorting.h"

/// A frame cut into draw calls. Quads that follow each other are one as long as texture, shader and material are the same.
class Batches {
public:
    enum class Stencil : uint8_t {
        Off,
        Write,    // a mask leaves `value`
        Equal,    // drawn where it stands
        Differs,  // drawn where it doesn't
    };
    struct Batch {
        const Material* material;
        uint32_t firstIndex, indexCount;
        uint16_t texture;
        uint8_t shader;
        Stencil stencil;
        uint8_t value;
        bool clearsStencil;  // before it: all values are used up
    };

    void Clear();
    void Add(const DrawList::Run& run) { Add(run, Stencil::Off, 0); }
    /// `set` names a group of masks, `masks` are its shapes. Each set in turn gets a stencil value of its own, which spares
    /// clearing.
    void AddMasked(const DrawList::Run& run, MaskInteraction interaction, int set, const auto& forEachMask) {
        if (set != _heldSet) {
            TakeNextValue(set);
            forEachMask([this](const DrawList::Run& mask) { Add(mask, Stencil::Write, _value); });
        }
        Add(run, interaction == MaskInteraction::Inside ? Stencil::Equal : Stencil::Differs, _value);
    }

    std::span<const Batch> All() const { return _batches; }
    std::span<const uint32_t> Indices() const { return {_indices.data(), _indexCount}; }

private:
    void Add(const DrawList::Run& run, Stencil stencil, uint8_t value);
    void TakeNextValue(int set);

    std::vector<Batch> _batches;
    std::vector<uint32_t> _indices;  // as long as it ever was; `_indexCount` count
    size_t _indexCount = 0;
    int _heldSet = -1;
    uint8_t _value = 0;
    bool _clearNext = false;
};

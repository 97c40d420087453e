#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/pipeline/DrawRun.h"
#include "engine/util/Math.h"

class PixelTexture;

/// Engine-internal: what renderers hand over in `RendererBase::Draw`. Layer, order, z and mask interaction are taken
/// from the renderer that is being drawn.
///
///     void Text::Draw(DrawList& list) {
///         DrawList::Vertex* v = list.Add({.material = material, .texture = glyphs}, 2 * count);
///         for (...) v = ...;   // all outlines and underlays first, then all faces: `values` tells the shader which
///     }
///
/// Quads with the same look that follow each other in the drawn order go out in one draw call, whoever added them. So
/// put what differs from one renderer to the next (colours, widths, passes) into the vertices, not into the material.
class DrawList {
public:
    static constexpr uint8_t PlainSprite = 255;
    static constexpr uint8_t ShrunkSprite = 254;  // the same for sprites drawn much smaller than their texture

    struct Vertex {
        Vec2 position;   // in the world
        uint16_t u, v;   // of the texture: 0 to 65535, v from its first row on. See `Uv`
        uint32_t color;  // see `Pack`
        union {
            uint32_t second;  // another colour ("second" in shaders), or
            struct {
                uint16_t x, y;
            } place;  // another pair from 0 to 65535 ("place")
        };
        uint8_t values[3];  // defined by the shader, which sees them as 0 to 1
        uint8_t layer;      // of the texture; 0 with a `PixelTexture`. Sent together with `values`
    };
    static_assert(sizeof(Vertex) == 24);

    /// What a run of quads is drawn with. Shader and uniforms come from the material, which must live to the end of the
    /// frame.
    struct Look {
        const Material* material = nullptr;
        PixelTexture* texture = nullptr;  // null draws white
        uint8_t shader = PlainSprite;     // used instead of a material; must have no uniforms
    };

    /// Room for that many quads of four vertices: lower left, upper left, upper right, lower right (any order round the
    /// quad will do). Fill them all before the next call, and never read them back: it may be the graphics card's
    /// memory. Several runs of one renderer are drawn in the order they were added.
    Vertex* Add(const Look& look, int quads);

    /// What the camera sees, in the world. What lies outside need not be added.
    const Rect& VisibleArea() const { return _visibleArea; }
    /// How many pixels of the picture a square unit covers.
    float PixelsPerSquareUnit() const { return _pixelsPerSquareUnit; }

    /// Packs a colour into four bytes with premultiplied alpha.
    static uint32_t Pack(Color color) {
        const float alpha = Clamped(color.a) * 255;
        return Byte(Clamped(color.r) * alpha) | Byte(Clamped(color.g) * alpha) << 8 |
               Byte(Clamped(color.b) * alpha) << 16 | Byte(alpha) << 24;
    }
    /// From 0 to 1.
    static uint16_t Uv(float share) { return uint16_t(Clamped(share) * 65535 + 0.5f); }

private:
    friend class Renderer;
    friend class Brush;
    Vertex* Add(uint32_t quads, uint16_t texture, uint8_t shader, const Material* material) {
        if (_quads + quads > _capacity || _runCount == _runs.size()) MakeRoom(quads);
        DrawRun& run = _runs[_runCount++];
        run.firstQuad = _quads;
        run.quads = quads;
        run.material = material;
        run.texture = texture;
        run.shader = shader;
        _quads += quads;
        return _vertices + size_t(run.firstQuad) * 4;
    }

    static constexpr float Clamped(float f) { return f > 0 ? (f < 1 ? f : 1) : 0; }
    static uint32_t Byte(float f) { return uint32_t(f + 0.5f); }
    void MakeRoom(uint32_t quads);
    void UseOwnMemory();

    Rect _visibleArea;
    float _pixelsPerSquareUnit = 1;
    std::vector<DrawRun> _runs;  // never shrinks; only the first `_runCount` are valid
    size_t _runCount = 0;
    Vertex* _vertices = nullptr;  // the graphics card's memory, or `_ownMemory`
    uint32_t _quads = 0, _capacity = 0;
    std::vector<Vertex> _ownMemory;
    bool _isCutShort = false;  // the GPU buffer was too small and can't be read back, so everything must be added again
};

/// A shader that materials can name, registered with one line in a .cpp:
///
///     static const ShaderSource text("Text", R"(
///         uniform vec4 _FaceColor;                       // values of the material, by their property's name
///         void main() { result = color * _FaceColor * Picture(uv).r; }
///     )");
///
/// Only the fragment part is written. It finds `in vec2 uv, place; in vec4 color, second; in vec3 values;`, the look's
/// texture as `vec4 Picture(vec2 uv)`, `uniform float time;` (game time), and sets `result`, a colour multiplied by its
/// alpha. Colour properties arrive as they were set, not multiplied. A texture property `_Map` is declared and read
/// like this, `where` from 0 to 1 across its picture:
///
///     uniform sampler2DArray _Map; uniform vec4 _MapRect; uniform float _MapLayer;
///     ... Map(_Map, _MapRect, _MapLayer, where)
struct ShaderSource {
    ShaderSource(const char* name, std::string fragment);
    const char* name;
    std::string fragment;
    int index;
    const ShaderSource* next;

    static const ShaderSource* Find(std::string_view name);  // null when there is none
    static const ShaderSource* Find(int index);
    static int Count();
};

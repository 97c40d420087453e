#pragma once

#include <span>
#include <vector>

#include "engine/render/pipeline/DrawList.h"
#include "engine/text/Text.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextStyle.h"

/// The drawn quads of a text in the world, kept until something changes.
class TextMesh {
public:
    struct Source {
        const MarkedText& text;
        const TextLayout& set;
        std::span<const TextStyle> styles;         // by span
        std::span<const Text::Character> changed;  // by character; empty as long as none was changed
        std::span<const Rect> boxes;               // where those were laid out
        Color color;
        Affine world;
    };
    void Make(const Source& source);

    const std::vector<DrawList::Vertex>& Vertices() const { return _vertices; }
    const Rect& Area() const { return _area; }

private:
    enum class Layer : uint8_t { Underlay, Outline, Face };
    struct Brush {
        const Source* source;
        Layer layer;
        Color color;
        float width = 0, drop = 0, softness = 0;  // in ems
        Vec2 offset;                              // in units
    };
    bool Choose(Layer layer, const Source& source, const TextLayout::Glyph& glyph, Brush& brush) const;
    void AddGlyph(const Brush& brush, size_t index);
    void AddQuad(const Brush& brush, const TextLayout::Glyph& glyph, const Rect& room,
                 const TextLayout::Glyph* neighbour = nullptr);
    void AddBeside(const Brush& brush, const TextLayout::Glyph& glyph, const Rect& strip,
                   const TextLayout::Glyph& neighbour, const Rect& shared);

    std::vector<DrawList::Vertex> _vertices;
    Rect _area;
};

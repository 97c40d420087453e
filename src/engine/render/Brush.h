#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/SpriteRenderer.h"

/// How sprites, masks, trails and particles fill their vertices. The values of the common sprite materials (colour, tint,
/// grey-scale, black overlay) go into the vertices, so that sprites go out together whatever their tint.
class Brush {
public:
    Brush(DrawList& list, const Sprite* sprite, const Material* material, Color color);
    /// Leaves the shape of a mask.
    static Brush ForMask(DrawList& list, const Sprite& sprite, float cutoff);

    /// Nothing would be seen.
    bool IsClear() const { return _color == 0; }
    /// `additive`: from covering what lies below (0) to adding its light to it (1).
    void SetColor(Color color, float additive = 0) {
        _color = DrawList::Pack(color * _factor);
        if (additive > 0) _color = (_color & 0xffffff) | uint32_t(float(_color >> 24) * (1 - additive)) << 24;
    }
    void SetSprite(DrawList& list, const Sprite& sprite) {
        _look.sprite = &sprite;
        _pattern.layer = list.LayerOf(sprite);
    }

    DrawList::Vertex* Add(DrawList& list, int quads) const { return list.Add(_look, quads); }
    /// One corner, and where it lies in the authored picture, from its lower left corner (0 to 65535).
    void Put(DrawList::Vertex& vertex, Vec2 position, uint16_t u, uint16_t v, uint16_t x, uint16_t y) const {
        DrawList::Vertex filled = _pattern;
        filled.position = position;
        filled.u = u;
        filled.v = v;
        filled.color = _color;
        if (_usesPlace) filled.place = {x, y};
        vertex = filled;
    }

    /// A whole sprite as its renderer would draw it.
    void DrawSprite(DrawList& list, const Affine& world, const Sprite& sprite, DrawMode mode, Vec2 size, Vec2 mirror) const;

private:
    void ApplyMaterial(const Material& material);
    void DrawInParts(DrawList& list, const Affine& world, const Sprite& sprite, DrawMode mode, Vec2 size, Vec2 mirror) const;

    DrawList::Look _look;
    DrawList::Vertex _pattern{};
    uint32_t _color = 0;
    Color _factor;
    bool _usesPlace = false;
};

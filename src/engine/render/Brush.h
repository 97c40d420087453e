#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Textures.h"

/// How sprites, masks, trails and particles fill their vertices. The values of the common sprite materials (colour, tint,
/// grey-scale, black overlay) go into the vertices, so that sprites go out together whatever their tint.
class Brush {
public:
    /// Without a sprite: plain white.
    Brush(const Sprite* sprite, const Material* material, Color color) {
        if (sprite) SetSprite(*sprite);
        if (material) ApplyMaterial(*material);
        SetColor(color);
    }
    /// Leaves the shape of a mask.
    static Brush ForMask(const Sprite& sprite, float cutoff);

    /// Nothing would be seen.
    bool IsClear() const { return _color == 0; }
    /// `additive`: from covering what lies below (0) to adding its light to it (1).
    void SetColor(Color color, float additive = 0) {
        _color = color == Color() && _factor == Color() ? 0xffffffff : DrawList::Pack(color * _factor);
        if (additive > 0) _color = (_color & 0xffffff) | uint32_t(float(_color >> 24) * (1 - additive)) << 24;
    }
    void SetSprite(const Sprite& sprite) {
        const Textures::Place place = Textures::Of(sprite);
        _texture = place.texture;
        _layer = place.layer;
    }

    DrawList::Vertex* Add(DrawList& list, int quads) const { return list.Add(uint32_t(quads), _texture, _shader, _material); }
    /// One corner, and where it lies in the authored picture, from its lower left corner (0 to 65535).
    void Put(DrawList::Vertex& vertex, Vec2 position, uint16_t u, uint16_t v, uint16_t x, uint16_t y) const {
        vertex.position = position;
        vertex.u = u;
        vertex.v = v;
        vertex.color = _color;
        vertex.second = _usesPlace ? uint32_t(x) | uint32_t(y) << 16 : _second;
        vertex.values[0] = _values[0];
        vertex.values[1] = _values[1];
        vertex.values[2] = _values[2];
        vertex.layer = _layer;
    }

    /// A whole sprite as its renderer shows it.
    void DrawSprite(DrawList& list, const Affine& world, const Sprite& sprite, DrawMode mode, Vec2 size, Vec2 mirror) const {
        if (mode == DrawMode::Simple) DrawWhole(list, world, sprite, mirror);
        else DrawInParts(list, world, sprite, mode, size, mirror);
    }

private:
    void ApplyMaterial(const Material& material);
    void DrawWhole(DrawList& list, const Affine& world, const Sprite& sprite, Vec2 mirror) const;
    void DrawInParts(DrawList& list, const Affine& world, const Sprite& sprite, DrawMode mode, Vec2 size, Vec2 mirror) const;

    const Material* _material = nullptr;
    uint16_t _texture = Textures::White;
    uint8_t _shader = DrawList::PlainSprite;
    Color _factor;
    uint32_t _color = 0, _second = 0;
    uint8_t _values[3] = {};
    uint8_t _layer = 0;
    bool _usesPlace = false;
};

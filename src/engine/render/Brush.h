#pragma once

#include "engine/render/SpriteRenderer.h"
#include "engine/render/Textures.h"
#include "engine/render/pipeline/DrawList.h"

/// How sprites, masks, trails and particles fill their vertices. The values of the common sprite materials (colour,
/// tint, grey-scale, black overlay) go into the vertices, so that sprites go out together whatever their tint.
class Brush {
public:
    /// A null sprite draws plain white.
    [[gnu::always_inline]] Brush(const Sprite* sprite, const Material* material, Color color) {
        if (sprite) SetSprite(*sprite);
        if (material) ApplyMaterial(*material);
        SetColor(color);
    }
    /// Returns a brush that writes a mask's shape to the stencil buffer.
    static Brush ForMask(const Sprite& sprite, float cutoff);

    /// True if fully transparent.
    bool IsClear() const { return _color == 0; }
    /// `additive` runs from normal blending (0) to additive blending (1).
    void SetColor(Color color, float additive = 0) {
        _color = color == Color() && _factor == Color() ? 0xffffffff : DrawList::Pack(color * _factor);
        if (additive > 0) _color = (_color & 0xffffff) | uint32_t(float(_color >> 24) * (1 - additive)) << 24;
    }
    void SetSprite(const Sprite& sprite) {
        const Textures::Place place = Textures::Of(sprite);
        _texture = place.texture;
        _valuesAndLayer = (_valuesAndLayer & 0xffffff) | uint32_t(place.layer) << 24;
    }

    DrawList::Vertex* Add(DrawList& list, int quads) const {
        return list.Add(uint32_t(quads), _texture, _shader, _material);
    }
    /// Writes one vertex: its world position, its texture coordinates and its position within the authored sprite.
    [[gnu::always_inline]] void Put(DrawList::Vertex& vertex, Vec2 position, Sprite::Corner texture,
                                    Sprite::Corner place) const {
        const Bytes bytes{position, texture, _color, _usesPlace ? std::bit_cast<uint32_t>(place) : _second,
                          _valuesAndLayer};
        std::memcpy(&vertex, &bytes, sizeof vertex);  // one copy, so that it is written in a few wide stores
    }

    /// A whole sprite as its renderer shows it. `mirror` is 1 or -1 in each direction.
    [[gnu::always_inline]] void DrawWhole(DrawList& list, const Affine& world, const Sprite& sprite,
                                          Vec2 mirror) const {
        const Sprite::Quad& quad = sprite.VisibleQuad();
        const Vec2 center = world.Apply(quad.center * mirror), half = quad.half * mirror;
        const Vec2 x(world.a * half.x, world.b * half.x), y(world.c * half.y, world.d * half.y);
        const Vec2 reach(std::abs(x.x) + std::abs(y.x), std::abs(x.y) + std::abs(y.y));
        if (!Rect{center - reach, center + reach}.Overlaps(list.VisibleArea())) return;
        const bool isShrunk = _shader == DrawList::PlainSprite && IsShrunk(list, world, sprite);
        DrawList::Vertex* const vertices =
            list.Add(1, _texture, isShrunk ? DrawList::ShrunkSprite : _shader, _material);
        const Vec2 diagonal = x + y, other = x - y;
        Put(vertices[0], center - diagonal, quad.texture[0], quad.place[0]);
        Put(vertices[1], center - other, quad.texture[1], quad.place[1]);
        Put(vertices[2], center + diagonal, quad.texture[2], quad.place[2]);
        Put(vertices[3], center + other, quad.texture[3], quad.place[3]);
        if (isShrunk)
            for (int i = 0; i < 4; ++i) vertices[i].second = std::bit_cast<uint32_t>(quad.texture[(i + 2) % 4]);
    }
    void DrawInParts(DrawList& list, const Affine& world, const Sprite& sprite, DrawMode mode, Vec2 size,
                     Vec2 mirror) const;

private:
    /// A vertex as it lies in memory.
    struct Bytes {
        Vec2 position;
        Sprite::Corner texture;
        uint32_t color, second, valuesAndLayer;
    };
    static_assert(sizeof(Bytes) == sizeof(DrawList::Vertex));

    /// True when each pixel covers many texels.
    static bool IsShrunk(const DrawList& list, const Affine& world, const Sprite& sprite) {
        constexpr float mostTexels = 2.5f * 2.5f;  // fewer do without the slower shader
        const float area = std::abs(world.a * world.d - world.b * world.c);
        const float density = sprite.PixelsPerUnit();
        return density * density > mostTexels * area * list.PixelsPerSquareUnit();
    }
    void ApplyMaterial(const Material& material);
    void SetValue(int index, float value) {
        _valuesAndLayer |= uint32_t(std::clamp(value, 0.f, 1.f) * 255 + 0.5f) << index * 8;
    }

    const Material* _material = nullptr;
    uint16_t _texture = Textures::White;
    uint8_t _shader = DrawList::PlainSprite;
    Color _factor;
    uint32_t _color = 0, _second = 0, _valuesAndLayer = 0;
    bool _usesPlace = false;
};

/*
 * Packs the values of common materials into the vertices and cuts sliced or tiled sprites into
 * quads. A material with another shader is kept by pointer, so its quads batch only with that same
 * material. For drawing in parts, each axis is split on its own, and each pairing of a column with
 * a row becomes one quad. The material must be applied before the color, because `SetColor`
 * multiplies by the factor left here.
 */
#include "engine/render/Brush.h"

#include "engine/render/Bounds.h"
#include "engine/render/Material.h"
#include "engine/render/pipeline/Shaders.h"

Brush Brush::ForMask(const Sprite& sprite, float cutoff) {
    Brush brush(&sprite, nullptr, Color());
    brush._shader = uint8_t(Shaders::Mask());
    // The cutoff takes the lowest of the three value bytes; 0.5 becomes 128.
    brush.SetValue(0, cutoff);
    return brush;
}

void Brush::ApplyMaterial(const Material& material) {
    static const PropertyId colorId("_Color"), tintId("_TintColor"), opacityId("_Opacity");
    enum Effect { Grey, Tint, Cover };
    // The effect's number picks the byte for its amount, and the color goes to `_second`.
    // `SetValue` only adds bits, so setting one effect twice would mix both amounts.
    const auto use = [&](Effect effect, float amount, Color color) {
        _shader = uint8_t(Shaders::SpriteEffects());
        SetValue(effect, amount);
        _second = DrawList::Pack(color.WithAlpha(1));
    };
    const std::string& shader = material.Shader();
    if (shader == "Sprite") {
        _factor = material.GetColor(colorId);
    } else if (shader == "Grayscale") {
        _factor = material.GetColor(colorId);
        use(Grey, 1, Color());
    } else if (shader == "BlackOverlay") {
        const Color color = material.GetColor(colorId);
        _factor.a = color.a;
        use(Cover, 1, color);
    } else if (shader == "ColorBlend") {
        use(Tint, material.GetFloat(opacityId), material.GetColor(tintId));
    } else {
        // For any other shader, `Put` writes the place within the sprite where the effect color
        // would go.
        _material = &material;
        _shader = uint8_t(Shaders::Of(material));
        _usesPlace = true;
    }
}

// ---- sliced and tiled ----

namespace {

/// A segment of the drawn size along one axis, with the part of the sprite that it shows.
struct Part {
    float from, to;     // drawn, in units from the lower or left end
    float first, last;  // in the sprite's authored size, in units
};

constexpr int MostTiles = 200;  // per axis; above this the middle is stretched
using Parts = std::array<Part, MostTiles + 3>;

/// `visible`: the rest of the authored size is empty and not on the texture.
int Split(Parts& parts, DrawMode mode, float size, float authored, Vec2 visible, float before, float after) {
    int count = 0;
    const auto add = [&](float from, float to, float first, float last) {
        // Cuts away what isn't on the texture and shrinks the drawn part to match: 0 to 4 showing
        // 0 to 2, with only 0.5 to 2 visible, is drawn from 1 to 4.
        const float seenFirst = std::max(first, visible.x), seenLast = std::min(last, visible.y);
        if (to <= from || seenLast <= seenFirst) return;
        const float scale = (to - from) / (last - first);
        parts[size_t(count++)] = {from + (seenFirst - first) * scale, from + (seenLast - first) * scale, seenFirst,
                                  seenLast};
    };
    const float scale = before + after > size ? size / (before + after) : 1;  // too small for its borders: they shrink
    const float start = before * scale, end = size - after * scale, middle = authored - before - after;
    add(0, start, 0, before);
    // Tiles only while the middles fit into the array beside both borders. The last tile is cut,
    // not squeezed: from 1 to 8 with a middle of 2, the tile at 7 shows only its first half. The
    // small margin keeps rounding from adding a sliver.
    if (mode == DrawMode::Tiled && middle > 0 && (end - start) / middle < MostTiles) {
        for (float at = start; at < end - 1e-4f; at += middle)
            add(at, std::min(at + middle, end), before, before + std::min(middle, end - at));
    } else {
        add(start, end, before, authored - after);
    }
    add(end, size, authored - after, authored);
    return count;
}

}  // namespace

void Brush::DrawInParts(DrawList& list, const Affine& world, const Sprite& sprite, DrawMode mode, Vec2 size,
                        Vec2 mirror) const {
    const Vec2 authored = sprite.Size();
    if (size.x <= 0 || size.y <= 0 || authored.x <= 0 || authored.y <= 0) return;
    // The pivot keeps its relative place: at 1 of 4 authored units and drawn 8 wide, the left end
    // lies at -2.
    const Vec2 origin = -Vec2(sprite.Pivot().x / authored.x * size.x, sprite.Pivot().y / authored.y * size.y);
    const Vec2 one = origin * mirror, other = (origin + size) * mirror;
    const Rect local{{std::min(one.x, other.x), std::min(one.y, other.y)},
                     {std::max(one.x, other.x), std::max(one.y, other.y)}};
    if (!BoundsInWorld(world, local).Overlaps(list.VisibleArea())) return;

    Parts columns, rows;
    const Sprite::Borders borders = sprite.Slices();
    const Rect visible = sprite.VisibleRect();
    const int columnCount =
        Split(columns, mode, size.x, authored.x, {visible.min.x, visible.max.x}, borders.left, borders.right);
    const int rowCount =
        Split(rows, mode, size.y, authored.y, {visible.min.y, visible.max.y}, borders.bottom, borders.top);

    const Rect uv = sprite.UvRect();
    // Never divides by zero: without visible width `Split` yields no columns, and this isn't
    // called.
    const auto uAt = [&](float x) {
        return DrawList::Uv(Lerp(uv.min.x, uv.max.x, (x - visible.min.x) / visible.Width()));
    };
    const auto vAt = [&](float y) {
        return DrawList::Uv(Lerp(uv.max.y, uv.min.y, (y - visible.min.y) / visible.Height()));
    };
    DrawList::Vertex* vertex = Add(list, columnCount * rowCount);
    for (int row = 0; row < rowCount; ++row)
        for (int column = 0; column < columnCount; ++column) {
            const Part &x = columns[size_t(column)], &y = rows[size_t(row)];
            const auto put = [&](float localX, float localY, float pictureX, float pictureY) {
                Put(*vertex++, world.Apply((origin + Vec2(localX, localY)) * mirror), {uAt(pictureX), vAt(pictureY)},
                    {DrawList::Uv(localX / size.x), DrawList::Uv(localY / size.y)});
            };
            // Corners go lower left, upper left, upper right, lower right before mirroring, the
            // same order as in `DrawWhole`.
            put(x.from, y.from, x.first, y.first);
            put(x.from, y.to, x.first, y.last);
            put(x.to, y.to, x.last, y.last);
            put(x.to, y.from, x.last, y.first);
        }
}

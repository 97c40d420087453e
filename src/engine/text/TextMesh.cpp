/*
 * Writes the quads of a text in three passes: underlay, outline, letter. `Choose` sets up a brush
 * with the colour and widths of a glyph in one layer, `AddGlyph` decides how its quad is cut up,
 * and `AddQuad` moves the corners into the world and finds their places in the atlas. The brush
 * points to the source, so it is good just while `Make` runs. Quads of changed characters are not
 * cut, but bent along with their letter.
 */
#include "engine/text/TextMesh.h"

#include "engine/render/Material.h"
#include "engine/text/FontFace.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/GlyphField.h"

namespace {

constexpr float Farthest = GlyphField::Outside / GlyphField::PixelsPerEm;  // in ems

/// Returns the point at the given fractions of the quad's width and height.
Vec2 At(const Vec2 (&corners)[4], Vec2 share) {
    return Lerp(Lerp(corners[0], corners[3], share.x), Lerp(corners[1], corners[2], share.x), share.y);
}

/// Returns the glyph's box in units, padded for outline and underlay as far as its distance field reaches.
Rect RoomOf(const TextLayout::Glyph& glyph, float width, float drop) {
    constexpr float smoothEdge = 3.f / GlyphField::PixelsPerEm;
    const Rect& box = glyph.face->Measured(glyph.index).box;
    // The drop extends the outline downwards, so it pads the lower edge alone.
    const float margin = std::min(width + smoothEdge, Farthest), below = std::min(margin + drop, Farthest);
    return {glyph.pen + Vec2(box.min.x - margin, box.min.y - below) * glyph.em,
            glyph.pen + (box.max + Vec2(margin, margin)) * glyph.em};
}

/// Returns atlas coordinates from 0 to 1.
Vec2 PlaceOf(const TextLayout::Glyph& glyph, const FontFace::Glyph& place, Vec2 point) {
    const PixelTexture& texture = GlyphAtlas::Get().Texture();
    // The atlas pixel that the glyph's pen falls on: `x` 100 with `left` -4 gives 104.
    const Vec2 origin(float(place.x - place.left), float(place.y - place.bottom));  // of the letter
    const Vec2 pixel = (point - glyph.pen) * (GlyphField::PixelsPerEm / glyph.em) + origin;
    return {pixel.x / float(texture.Width()), pixel.y / float(texture.Height())};
}

uint8_t Byte(float share) { return uint8_t(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); }

}  // namespace

/// All underlays lie below all outlines, and those below all letters: thick outlines never cut into the letter before.
void TextMesh::Make(const Source& source) {
    _vertices.clear();
    _area = {};
    Brush brush;
    for (const Layer layer : {Layer::Underlay, Layer::Outline, Layer::Face})
        for (size_t i = 0; i < source.set.glyphs.size(); ++i)
            if (Choose(layer, source, source.set.glyphs[i], brush)) AddGlyph(brush, i);
}

/// Returns false if the glyph draws nothing in that layer.
bool TextMesh::Choose(Layer layer, const Source& source, const TextLayout::Glyph& glyph, Brush& brush) const {
    if (!source.changed.empty() && !source.changed[size_t(glyph.character)].visible) return false;
    const size_t index = source.text.spanOf[size_t(glyph.character)];
    const TextSpan& span = source.text.spans[index];
    const TextStyle& style = source.styles[index];
    const Color own =
        span.isColored && source.changed.empty() ? span.color : Color();  // a changed character has its own colours

    brush = {.source = &source, .layer = layer};
    if (layer == Layer::Face) {
        // Markup replaces the colour of both style and text but not their alpha: 1, 0.8 and 0.5
        // give 0.4.
        brush.color = span.isColored ? own.WithAlpha(own.a * style.face.a * source.color.a) : style.face * source.color;
    } else {
        const bool isOutline = layer == Layer::Outline;
        brush.color = isOutline ? style.outline : style.underlay;
        // Markup and text colour fade outlines and underlays but don't tint them.
        brush.color.a *= own.a * source.color.a;
        brush.width = isOutline ? style.outlineWidth : style.underlayWidth;
        brush.drop = isOutline ? style.dropEdge : 0;
        brush.softness = isOutline ? 0 : style.underlaySoftness;
        brush.offset = isOutline ? Vec2() : style.underlayOffset * glyph.em;
    }
    return brush.color.a > 0 && glyph.face->Measured(glyph.index).box.Width() > 0;
}

void TextMesh::AddGlyph(const Brush& brush, size_t index) {
    const auto& glyphs = brush.source->set.glyphs;
    const TextLayout::Glyph& glyph = glyphs[index];
    Rect room = RoomOf(glyph, brush.width + brush.softness / 2, brush.drop);
    // Opaque outlines may overlap unseen, and changed characters may no longer stand beside their
    // neighbours, so both get one whole quad.
    if (brush.layer != Layer::Outline || brush.color.a > 0.99f || !brush.source->changed.empty())
        return AddQuad(brush, glyph, room);

    // Overlapping translucent outlines would look darker, so each one leaves out the pixels nearer to its neighbour.
    const float middle = room.Center().x;
    for (const int side : {-1, 1}) {
        // Adding -1 wraps around: index 5 gives 4, and index 0 a huge number that the size check
        // below turns away.
        const size_t other = index + size_t(side);
        if (other >= glyphs.size() || glyphs[other].line != glyph.line || glyphs[other].em != glyph.em) continue;
        const Rect beside = RoomOf(glyphs[other], brush.width, brush.drop);
        if (!beside.Overlaps(room)) continue;
        Rect strip = room;
        // A left neighbour reaching to 1 cuts a room from 0 to 4 into a strip from 0 to 1 and a
        // rest from 1 to 4. Strips stop at the middle, so the left and right ones don't overlap.
        if (side < 0)
            strip.max.x = room.min.x = std::min(beside.max.x, middle);
        else
            strip.min.x = room.max.x = std::max(beside.min.x, middle);
        AddBeside(brush, glyph, strip, glyphs[other], beside);
    }
    AddQuad(brush, glyph, room);
}

void TextMesh::AddBeside(const Brush& brush, const TextLayout::Glyph& glyph, const Rect& strip,
                         const TextLayout::Glyph& neighbour, const Rect& shared) {
    // The neighbour is passed just for the rows its room covers: a strip from 0 to 4 and a room
    // from 1 to 3 give pieces 1, 2 and 1 high. `AddQuad` drops pieces without height.
    const float low = std::max(strip.min.y, shared.min.y), high = std::min(strip.max.y, shared.max.y);
    AddQuad(brush, glyph, {strip.min, {strip.max.x, low}});
    AddQuad(brush, glyph, {{strip.min.x, low}, {strip.max.x, high}}, &neighbour);
    AddQuad(brush, glyph, {{strip.min.x, high}, strip.max});
}

void TextMesh::AddQuad(const Brush& brush, const TextLayout::Glyph& glyph, const Rect& room,
                       const TextLayout::Glyph* neighbour) {
    if (room.Width() <= 0 || room.Height() <= 0) return;
    const FontFace::Glyph* const place = GlyphAtlas::Get().Find(*glyph.face, glyph.index);
    const FontFace::Glyph* const beside =
        neighbour ? GlyphAtlas::Get().Find(*neighbour->face, neighbour->index) : nullptr;
    if (!place) return;

    const size_t character = size_t(glyph.character);
    const Text::Character* const changed = brush.source->changed.empty() ? nullptr : &brush.source->changed[character];
    const Vec2 corners[4] = {room.min, {room.min.x, room.max.y}, room.max, {room.max.x, room.min.y}};
    for (int corner = 0; corner < 4; ++corner) {
        // `point` is where the corner is drawn, `from` the spot in the laid-out letter whose
        // pixels it shows. They can part when the character was changed.
        Vec2 point = corners[corner], from = point;
        Color color = brush.color;
        if (changed) {  // accents and outlines go where their letter went
            const Rect& letter = brush.source->boxes[character];
            // Outline corners lie outside the letter, so shares go below 0 or above 1: for a
            // letter from 2 to 4, a corner at 1.5 gives -0.25.
            const Vec2 share((point.x - letter.min.x) / letter.Width(), (point.y - letter.min.y) / letter.Height());
            point = At(changed->vertices, share);
            from = letter.min + At(changed->uv, share) * letter.Size();
            const Color& given = changed->colors[corner];
            color = brush.layer == Layer::Face ? color * given : color.WithAlpha(color.a * given.a);
        }
        DrawList::Vertex& vertex = _vertices.emplace_back();
        // The offset is left out of `from`, so a shifted underlay still shows the pixels of its
        // own letter.
        vertex.position = brush.source->world.Apply(point + brush.offset);
        const Vec2 uv = PlaceOf(glyph, *place, from), second = beside ? PlaceOf(*neighbour, *beside, from) : Vec2();
        vertex.u = DrawList::Uv(uv.x);
        vertex.v = DrawList::Uv(uv.y);
        vertex.color = DrawList::Pack(color);
        vertex.place = {DrawList::Uv(second.x), DrawList::Uv(second.y)};
        vertex.values[0] = Byte(brush.width / Farthest);
        // One byte with two uses: the drop for outlines, the softness for the other layers, both
        // as a share of `Farthest`.
        vertex.values[1] = Byte((brush.layer == Layer::Outline ? brush.drop : brush.softness) / Farthest);
        // Tells the kinds of quad apart: 0 for letters and underlays, 128 for an outline alone,
        // 255 for one whose neighbour's atlas place is stored above.
        vertex.values[2] = brush.layer != Layer::Outline ? 0 : beside ? 255 : 128;
        vertex.layer = 0;
        // Starts at the first vertex, since joining with the empty area would pull in the origin.
        _area = _vertices.size() == 1 ? Rect{vertex.position, vertex.position}
                                      : _area.Joined({vertex.position, vertex.position});
    }
}

/*
 * Turns a marked-up string into world-space glyph quads and redoes only the stages whose inputs
 * changed. Setters mark the text as changed; Prepared then compares the inputs and lays the text
 * out again if they differ. Draw builds vertices from that layout when its key of versions,
 * colours and outline differs from the last one, and otherwise copies the kept vertices to the
 * DrawList. Callers can change single letters between the two stages: Characters hands them out,
 * ApplyCharacters puts them into effect, and a new layout discards them.
 */
#include "engine/render/Text.h"

#include <cstring>

#include "engine/render/Bounds.h"
#include "engine/render/DrawList.h"
#include "engine/render/Font.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/render/GlyphField.h"
#include "engine/render/Material.h"
#include "engine/render/TextLayout.h"
#include "engine/render/TextStyle.h"

REGISTER_COMPONENT(LayoutRect);
REGISTER_COMPONENT(Text);

// ---- rectangle ----

void LayoutRect::Describe(Description<LayoutRect>& d) {
    d.Base<RendererBase>();
    d.Field("Size", &LayoutRect::_size);
}

Rect LayoutRect::Bounds() const { return BoundsInWorld(Object()->ToWorld(), {_size * -0.5f, _size * 0.5f}); }

// ---- what a text is laid out from, and what came out ----

namespace {

Rect BoxOf(const TextLayout::Glyph& glyph) {
    const Rect box = glyph.face->Measured(glyph.index).box;
    return {glyph.pen + box.min * glyph.em, glyph.pen + box.max * glyph.em};
}

/// A point by its shares of the way across and up.
template <class T> T At(const T (&corners)[4], Vec2 share) {
    // Corners go lower left, upper left, upper right, lower right, so the first Lerp runs along
    // the lower edge and the second along the upper. Share (1, 0) gives corners[3].
    return Lerp(Lerp(corners[0], corners[3], share.x), Lerp(corners[1], corners[2], share.x), share.y);
}

}  // namespace

// Everything kept between frames for one text: the inputs, the glyphs set from them, the optional
// per-letter changes, and the vertices with the key they were made from. A later stage is valid
// only as long as the earlier ones stand.
struct Text::Layout {
    struct Source {
        std::string text;
        Asset<Font> font;
        Vec2 size;
        float fontSize = 0, lineSpacing = 0, smallestSize = 0;
        TextAlignment alignment{};
        TextAnchor anchor{};
        bool markup = false, wordWrap = false;
        // Decides whether the text is laid out again, so whatever else comes to influence the
        // layout must become a member here.
        bool operator==(const Source&) const = default;
    } source;
    uint32_t materialVersion = 0;  // whose font it has

    MarkedText text;
    TextLayout set;
    std::vector<Character> characters;  // made when asked for
    std::vector<Rect> boxes;            // where their letters were laid out
    bool isChangedByCharacter = false;
    uint32_t version = 0;               // raised with every change above

    /// What the drawn vertices were made from.
    struct Drawn {
        uint32_t layout = 0, atlas = 0, place = 0;
        uint64_t materials = 0;
        Color color, outline;
        float outlineWidth = 0;
        // Decides whether the vertices are made again; an input of MakeVertices that is left out
        // of this key would leave old vertices on screen.
        bool operator==(const Drawn&) const = default;
    } drawn;
    std::vector<DrawList::Vertex> vertices;
    Rect area;

    void Set(Source from);
    void MakeCharacters();
    void MakeVertices(const Text& text, const Drawn& now);
    Rect Bounds() const;
};

void Text::Layout::Set(Source from) {
    source = std::move(from);
    text.Read(source.text, source.markup, source.fontSize);
    // Shared by all texts to reuse its memory, so two layouts must not run at the same time. It
    // holds one font per span, in the order of the spans.
    static std::vector<const Font*> fonts;
    fonts.clear();
    for (const TextSpan& span : text.spans) {
        const Asset<Font> own = span.material ? TextStyle::FontOf(span.material.Get()) : nullptr;
        fonts.push_back(own ? own.Get() : source.font.Get());
    }
    set.Set(text, fonts, {.size = source.size, .fontSize = source.fontSize, .smallestSize = source.smallestSize, .lineSpacing = source.lineSpacing,
                          .alignment = source.alignment, .anchor = source.anchor, .wordWrap = source.wordWrap});
    // Changes to single letters belong to the old glyphs. Code that animates letters must call
    // Characters and ApplyCharacters again after a new layout.
    characters.clear();
    isChangedByCharacter = false;
    ++version;
}

// Fills one Character per code, in three passes: colours from the spans, line and baseline from
// the lines, corners from the glyphs. A code without a visible glyph stays invisible and has an
// empty box.
void Text::Layout::MakeCharacters() {
    characters.resize(text.codes.size());
    boxes.assign(characters.size(), {});
    for (size_t i = 0; i < characters.size(); ++i) {
        Character& character = characters[i];
        character = {.code = text.codes[i], .uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
        const TextSpan& span = text.spans[text.spanOf[i]];
        // The span's colour goes in here, which is why MakeVertices leaves it out once the letters
        // are changed one by one.
        std::fill(character.colors, character.colors + 4, span.isColored ? span.color : Color());
    }
    for (size_t line = 0; line < set.lines.size(); ++line)
        for (int i = 0; i < set.lines[line].characterCount; ++i) {
            Character& character = characters[size_t(set.lines[line].firstCharacter + i)];
            character.baseline = set.lines[line].baseline;
            character.line = int(line);
        }
    for (const TextLayout::Glyph& glyph : set.glyphs) {
        Character& character = characters[size_t(glyph.character)];
        const Rect box = BoxOf(glyph);
        // The first glyph with a width decides a character's box; further glyphs of the same
        // character are later placed relative to it.
        if (character.visible || box.Width() <= 0) continue;
        character.visible = true;
        boxes[size_t(glyph.character)] = box;
        const Vec2 corners[4] = {box.min, {box.min.x, box.max.y}, box.max, {box.max.x, box.min.y}};
        std::copy(corners, corners + 4, character.vertices);
    }
}

// Joins the boxes as laid out, without outlines, underlays or changes to single letters. Glyphs
// without width, such as spaces, do not count, and a text with no others gives a default Rect.
Rect Text::Layout::Bounds() const {
    Rect bounds;
    bool isFirst = true;
    for (const TextLayout::Glyph& glyph : set.glyphs) {
        const Rect box = BoxOf(glyph);
        if (box.Width() <= 0) continue;
        bounds = isFirst ? box : bounds.Joined(box);
        isFirst = false;
    }
    return bounds;
}

/// All underlays lie below all outlines, and those below all letters: thick outlines never cut into the letter before.
void Text::Layout::MakeVertices(const Text& owner, const Drawn& now) {
    drawn = now;
    vertices.clear();
    static std::vector<TextStyle> styles;
    styles.clear();
    for (const TextSpan& span : text.spans) {
        TextStyle style = TextStyle::Of(span.material ? span.material.Get() : owner._material.Get());
        // A negative width, or an outline colour with zero alpha in the next line, keeps what the
        // material says.
        if (owner._outlineWidth >= 0) style.outlineWidth = owner._outlineWidth;
        if (owner._outlineColor.a > 0) style.outline = owner._outlineColor;
        constexpr float reach = GlyphField::Outside / GlyphField::PixelsPerEm;
        // The glyph field holds distances only as far as reach, so outline and drop edge share it:
        // with a reach of 0.25 and an outline of 0.2, at most 0.05 is left for the drop.
        style.outlineWidth = std::clamp(style.outlineWidth, 0.f, reach);
        style.dropEdge = std::clamp(style.dropEdge, 0.f, reach - style.outlineWidth);
        // Zero alpha makes the outline pass skip these glyphs below, so an outline without extent
        // costs no vertices.
        if (style.outlineWidth == 0 && style.dropEdge == 0) style.outline.a = 0;
        styles.push_back(style);
    }

    GlyphAtlas& atlas = GlyphAtlas::Get();
    const Vec2 texture(float(atlas.Texture().Width()), float(atlas.Texture().Height()));
    const Affine& world = owner.Object()->ToWorld();
    enum Layer { Underlay, Outline, Face };
    for (const Layer layer : {Underlay, Outline, Face}) {
        for (const TextLayout::Glyph& glyph : set.glyphs) {
            const Rect& box = glyph.face->Measured(glyph.index).box;
            if (box.Width() <= 0) continue;
            const size_t spanIndex = text.spanOf[size_t(glyph.character)];
            const TextSpan& span = text.spans[spanIndex];
            const TextStyle& style = styles[spanIndex];

            Color color = layer == Underlay ? style.underlay : style.outline;
            float width = 0, drop = 0, softness = 0;
            Vec2 offset;
            if (layer == Face) {
                // A letter coloured by markup replaces the material's face colour and keeps only
                // its alpha; others are tinted by the renderer's colour.
                color = span.isColored ? Color(1, 1, 1, style.face.a * owner._color.a) : style.face * owner._color;
                // Changed letters already carry the span colour in their corners. Applying it here
                // too would count it twice: an alpha of 0.5 would end as 0.25.
                if (span.isColored && !isChangedByCharacter) color = color * span.color;
            } else {
                color.a *= owner._color.a * (span.isColored && !isChangedByCharacter ? span.color.a : 1);
                width = layer == Outline ? style.outlineWidth : style.underlayWidth;
                if (layer == Outline) drop = style.dropEdge;
                else softness = style.underlaySoftness, offset = style.underlayOffset * glyph.em;
            }
            if (color.a <= 0) continue;
            // Looked up only after the alpha test, so layers that cannot be seen ask nothing of
            // the atlas.
            const FontFace::Glyph* const place = atlas.Find(*glyph.face, glyph.index);
            if (!place) continue;

            // The letter's box with room for what lies around it, as far as its field reaches.
            constexpr float soft = 3.f / GlyphField::PixelsPerEm, farthest = GlyphField::Outside / GlyphField::PixelsPerEm;
            // Width 0.05, softness 0.04 and soft 0.03 give a margin of 0.1, unless farthest is
            // smaller. Only the lower edge also makes room for the drop.
            const float margin = std::min(width + softness / 2 + soft, farthest), below = std::min(margin + drop, farthest);
            const Rect room{{box.min.x - margin, box.min.y - below}, {box.max.x + margin, box.max.y + margin}};
            const Vec2 corners[4] = {room.min, {room.min.x, room.max.y}, room.max, {room.max.x, room.min.y}};
            const Character* const changed = isChangedByCharacter ? &characters[size_t(glyph.character)] : nullptr;
            if (changed && !changed->visible) continue;

            for (int corner = 0; corner < 4; ++corner) {
                Vec2 at = corners[corner], point = glyph.pen + at * glyph.em;
                Color tint = color;
                if (changed) {
                    const Rect& letter = boxes[size_t(glyph.character)];
                    // Where the corner lies in the unchanged letter, as shares of its box. The
                    // margin puts it outside 0 to 1: in a letter from x 2 to 4, a corner at 1.5
                    // has share -0.25.
                    const Vec2 share((point.x - letter.min.x) / letter.Width(), (point.y - letter.min.y) / letter.Height());
                    point = At(changed->vertices, share);
                    // Takes the changed uv back to ems from the pen. With the uv from
                    // MakeCharacters this gives the same point as before, so moving a letter alone
                    // does not alter its picture.
                    at = (letter.min + At(changed->uv, share) * letter.Size() - glyph.pen) / glyph.em;
                    const Color& given = changed->colors[corner];
                    // Outlines and underlays take only the alpha of a letter's colour: they fade
                    // with it but keep their own hue.
                    tint = layer == Face ? color * given : color.WithAlpha(color.a * given.a);
                }
                // From ems to field pixels, then to the glyph's place in the atlas. With 40 pixels
                // per em, left 2 and x 100, an x of 0.5 becomes 20 - 2 + 100 = 118.
                const Vec2 pixel = at * float(GlyphField::PixelsPerEm) - Vec2(place->left, place->bottom) + Vec2(place->x, place->y);
                DrawList::Vertex vertex;
                vertex.position = world.Apply(point + offset);
                vertex.u = DrawList::Uv(pixel.x / texture.x);
                vertex.v = DrawList::Uv(pixel.y / texture.y);
                vertex.color = DrawList::Pack(tint);
                // Widths are stored as shares of the farthest distance, to fit the 16-bit range.
                vertex.place = {DrawList::Uv(width / farthest), DrawList::Uv(drop / farthest)};
                vertex.values[0] = uint8_t(std::clamp(softness / farthest, 0.f, 1.f) * 255);
                vertex.values[1] = layer == Outline ? 255 : 0;
                vertex.values[2] = vertex.layer = 0;
                // The first vertex replaces the area of the previous build instead of being joined
                // to it.
                area = vertices.empty() ? Rect{vertex.position, vertex.position} : area.Joined({vertex.position, vertex.position});
                vertices.push_back(vertex);
            }
        }
    }
}

// ---- text ----

Text::Text() = default;
Text::~Text() = default;

void Text::Describe(Description<Text>& d) {
    d.Base<LayoutRect>();
    d.Field("Text", &Text::_text);
    d.Field("Font", &Text::_font).Optional();
    d.Field("FontSize", &Text::_fontSize);
    d.Field("LineSpacing", &Text::_lineSpacing);
    d.Field("SmallestSize", &Text::_smallestSize);
    d.Field("Alignment", &Text::_alignment);
    d.Field("Anchor", &Text::_anchor);
    d.Field("WordWrap", &Text::_wordWrap);
    d.Field("Markup", &Text::_markup);
    d.Field("OutlineWidth", &Text::_outlineWidth);
    d.Field("OutlineColor", &Text::_outlineColor);
}

void Text::OnFieldsChanged() { Changed(); }

void Text::SetText(std::string text) { _text = std::move(text); Changed(); }
void Text::SetMarkup(bool markup) { _markup = markup; Changed(); }
void Text::SetFontSize(float size) { _fontSize = size; Changed(); }
void Text::SetLineSpacing(float share) { _lineSpacing = share; Changed(); }
void Text::SetAlignment(TextAlignment alignment) { _alignment = alignment; Changed(); }
void Text::SetAnchor(TextAnchor anchor) { _anchor = anchor; Changed(); }
void Text::SetWordWrap(bool wrap) { _wordWrap = wrap; Changed(); }
void Text::SetAutoSize(float smallest) { _smallestSize = smallest; Changed(); }
// The outline does not affect the layout, so there is no Changed here; Draw notices the new width
// or colour through its key.
void Text::SetOutlineWidth(float share) { _outlineWidth = share; }
void Text::SetOutlineColor(Color color) { _outlineColor = color; }

Text::Layout& Text::Prepared() const {
    if (!_layout) _layout = std::make_unique<Layout>();
    const uint32_t materialVersion = _material ? _material->Version() : 0;
    // Others who share the material can edit it without telling this text, so its version is
    // compared too.
    if (!_isChanged && materialVersion == _layout->materialVersion) return *_layout;
    _isChanged = false;
    _layout->materialVersion = materialVersion;
    Layout::Source source{_text, _font ? _font : TextStyle::FontOf(_material.Get()), _size, _fontSize, _lineSpacing, _smallestSize, _alignment, _anchor, _markup, _wordWrap};
    if (source != _layout->source) _layout->Set(std::move(source));  // clips write fields in every frame, mostly the same
    return *_layout;
}

float Text::PreferredWidth() const { return Prepared().set.preferredWidth; }
float Text::PreferredHeight() const { return Prepared().set.preferredHeight; }
Rect Text::RenderedBounds() const { return Prepared().Bounds(); }
const std::vector<Text::Line>& Text::Lines() const { return Prepared().set.lines; }
Vec2 Text::CaretPosition() const { return Prepared().set.caret; }
Rect Text::Bounds() const { return BoundsInWorld(Object()->ToWorld(), RenderedBounds()); }

// The reference stays filled until the next layout or ResetCharacters. Edit it, then call
// ApplyCharacters so that Draw makes new vertices.
std::vector<Text::Character>& Text::Characters() {
    Layout& layout = Prepared();
    if (layout.characters.size() != layout.text.codes.size()) layout.MakeCharacters();
    return layout.characters;
}

void Text::ApplyCharacters() {
    Layout& layout = Prepared();
    // After a new layout the list is empty and no longer matches the codes, so applying without
    // calling Characters first leaves the text as laid out.
    layout.isChangedByCharacter = layout.characters.size() == layout.text.codes.size();
    ++layout.version;
}

void Text::ResetCharacters() {
    Layout& layout = Prepared();
    layout.characters.clear();
    layout.isChangedByCharacter = false;
    ++layout.version;
}

void Text::Draw(DrawList& list) {
    // Read before any glyph is looked up: if a lookup raises the version, the next frame sees the
    // difference and makes the vertices again.
    const uint32_t atlas = GlyphAtlas::Get().Version();
    Layout& layout = Prepared();
    if (layout.set.glyphs.empty() || _color.a <= 0) return;

    Layout::Drawn now{.layout = layout.version, .atlas = atlas, .place = Object()->PlaceVersion(), .materials = layout.materialVersion,
                      .color = _color, .outline = _outlineColor, .outlineWidth = _outlineWidth};
    // Multiplying by 31 makes the order count: from 0, versions 1 and 2 give 33, but 2 and 1 give
    // 63.
    for (const TextSpan& span : layout.text.spans)
        if (span.material) now.materials = now.materials * 31 + span.material->Version();
    if (now != layout.drawn) layout.MakeVertices(*this, now);

    // The area is not reset when a build yields no vertices, so emptiness must be tested first.
    if (layout.vertices.empty() || !layout.area.Overlaps(list.VisibleArea())) return;
    const DrawList::Look look{.texture = &GlyphAtlas::Get().Texture(), .shader = TextStyle::Shader()};
    // MakeVertices adds four vertices per quad, so the count divides evenly. They are already in
    // world space, which is why the key includes the object's place version.
    std::memcpy(list.Add(look, int(layout.vertices.size() / 4)), layout.vertices.data(), layout.vertices.size() * sizeof(DrawList::Vertex));
}

/*
 * Turns the fields of a text component into placed characters and then into vertices, redoing work
 * only when its input differs. Setters that affect the layout raise a flag; the next reader or
 * draw goes through `Prepared`, which compares the gathered input with that of the last layout.
 * Drawing then checks versions and colours against those behind the present mesh. Characters
 * edited by callers live beside the layout and are dropped when it is next made, so they must be
 * fetched, changed and applied in that order.
 */
#include "engine/text/Text.h"

#include <cstring>

#include "engine/render/Bounds.h"
#include "engine/render/Brush.h"
#include "engine/render/Material.h"
#include "engine/render/pipeline/DrawList.h"
#include "engine/text/BalancedLines.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextMesh.h"
#include "engine/text/TextShaper.h"
#include "engine/text/TextStyle.h"

REGISTER_COMPONENT(BalancedLines);
REGISTER_COMPONENT(LayoutRect);
REGISTER_COMPONENT(Text);

// ---- rectangle ----

void LayoutRect::Describe(Description<LayoutRect>& d) {
    d.Base<RendererBase>();
    FIELD(_size);
}

Rect LayoutRect::Bounds() const { return BoundsInWorld(Object()->ToWorld(), {_size * -0.5f, _size * 0.5f}); }

// ---- layout input and result ----

namespace {

Rect BoxOf(const TextLayout::Glyph& glyph) {
    const Rect box = glyph.face->Measured(glyph.index).box;
    return {glyph.pen + box.min * glyph.em, glyph.pen + box.max * glyph.em};
}

}  // namespace

struct Text::Layout {
    // The input that decides whether to lay out again. `Prepared` compares it as a whole, so a new
    // setting must be added here to take effect.
    struct Source {
        std::string text;
        Asset<Font> font;
        bool markup = false;
        TextLayout::Settings settings;
        bool operator==(const Source&) const = default;
    } source;
    uint32_t materialVersion = 0;  // version of the material that the font came from

    MarkedText text;
    TextLayout set;
    std::vector<Asset<Sprite>> emoji;   // by picture of the layout; null if the character has none
    std::vector<Character> characters;  // made when asked for
    std::vector<Rect> boxes;            // where their letters were laid out
    bool isChangedByCharacter = false;
    uint32_t version = 0;  // raised with every change above

    /// What the drawn vertices were made from.
    struct Drawn {
        // A layout with glyphs has a version of at least 1, so its first draw differs from these
        // zeros and makes the mesh.
        uint32_t layout = 0, atlas = 0, place = 0;
        uint64_t materials = 0;
        Color color, outline;
        float outlineWidth = 0;
        bool operator==(const Drawn&) const = default;
    } drawn;
    TextMesh mesh;

    void Set(Source from);
    void MakeCharacters();
    void MakeMesh(const Text& owner, const Drawn& now);
    void DrawEmoji(DrawList& list, const Affine& world, float alpha) const;
    Rect Bounds() const;
};

void Text::Layout::Set(Source from) {
    source = std::move(from);
    text.Read(source.text, source.markup, source.settings.fontSize);
    static std::vector<const Font*> fonts;
    fonts.clear();
    for (const TextSpan& span : text.spans) {
        const Asset<Font> own = span.material ? TextStyle::FontOf(span.material.Get()) : nullptr;
        // A span without a material, or whose material gives no font, falls back to the text's
        // font. There is one entry per span, as the layout expects.
        fonts.push_back(own ? own.Get() : source.font.Get());
    }
    set.Set(text, fonts, source.settings);
    emoji.clear();
    // Nulls are kept so that `emoji[i]` still belongs to `set.pictures[i]`.
    for (const TextLayout::Picture& picture : set.pictures) emoji.push_back(TextShaper::EmojiOf(picture.code));
    characters.clear();
    isChangedByCharacter = false;
    ++version;
}

void Text::Layout::MakeCharacters() {
    characters.resize(text.codes.size());
    boxes.assign(characters.size(), {});
    for (size_t i = 0; i < characters.size(); ++i) {
        Character& character = characters[i];
        character = {.code = text.codes[i], .uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
        const TextSpan& span = text.spans[text.spanOf[i]];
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
        // The first glyph with a width gives the character its box; later ones, such as accents,
        // follow that box in the mesh. Characters without such a glyph, emoji among them, stay
        // invisible.
        if (character.visible || box.Width() <= 0) continue;
        character.visible = true;
        boxes[size_t(glyph.character)] = box;
        const Vec2 corners[4] = {box.min, {box.min.x, box.max.y}, box.max, {box.max.x, box.min.y}};
        std::copy(corners, corners + 4, character.vertices);
    }
}

Rect Text::Layout::Bounds() const {
    Rect bounds;
    // Joining with the empty start value would pull the origin into the bounds of a text that lies
    // elsewhere.
    bool isFirst = true;
    for (const TextLayout::Glyph& glyph : set.glyphs) {
        const Rect box = BoxOf(glyph);
        if (box.Width() <= 0) continue;
        bounds = isFirst ? box : bounds.Joined(box);
        isFirst = false;
    }
    return bounds;
}

void Text::Layout::MakeMesh(const Text& owner, const Drawn& now) {
    drawn = now;
    static std::vector<TextStyle> styles;
    styles.clear();
    for (const TextSpan& span : text.spans) {
        TextStyle& style =
            styles.emplace_back(TextStyle::Of(span.material ? span.material.Get() : owner._material.Get()));
        // A negative width or a fully transparent colour means no override, so the material's
        // value stays.
        if (owner._outlineWidth >= 0) style.outlineWidth = owner._outlineWidth;
        if (owner._outlineColor.a > 0) style.outline = owner._outlineColor;
        // Has to follow the overrides, so that it sees the width that will be drawn.
        style.KeepInReach();
    }
    TextMesh::Source source{.text = text,
                            .set = set,
                            .styles = styles,
                            .boxes = boxes,
                            .color = owner._color,
                            .world = owner.Object()->ToWorld()};
    if (isChangedByCharacter) source.changed = characters;
    mesh.Make(source);
}

/// The sprites are one unit wide.
void Text::Layout::DrawEmoji(DrawList& list, const Affine& world, float alpha) const {
    for (size_t i = 0; i < emoji.size(); ++i) {
        if (!emoji[i]) continue;
        const TextLayout::Picture& picture = set.pictures[i];
        // A size of 0.4 makes the sprite 0.4 wide. The box tested below is two units wide before
        // scaling, so 0.8 here, which leaves a margin around the sprite.
        const Affine place = world * Affine{picture.size, 0, 0, picture.size, picture.center.x, picture.center.y};
        // A brush loads its page, and a list of names beside the screen would bring in all pages of emoji.
        if (!BoundsInWorld(place, {{-1, -1}, {1, 1}}).Overlaps(list.VisibleArea())) continue;
        Brush(emoji[i].Get(), nullptr, Color().WithAlpha(alpha)).DrawWhole(list, place, *emoji[i], {1, 1});
    }
}

// ---- text ----

Text::Text() = default;
// Defined here because `unique_ptr` needs the complete `Layout` to delete it.
Text::~Text() = default;

void Text::Describe(Description<Text>& d) {
    d.Base<LayoutRect>();
    FIELD(_text);
    FIELD(_font).Optional();
    FIELDS(_fontSize, _lineSpacing, _smallestSize, _alignment, _anchor, _wordWrap, _markup, _outlineWidth,
           _outlineColor);
}

// `SetSize` of the base class calls this too, so a new size also leads to a new layout.
void Text::OnFieldsChanged() { Changed(); }

void Text::SetText(std::string text) {
    _text = std::move(text);
    Changed();
}
void Text::SetMarkup(bool markup) {
    _markup = markup;
    Changed();
}
void Text::SetFontSize(float size) {
    _fontSize = size;
    Changed();
}
void Text::SetLineSpacing(float share) {
    _lineSpacing = share;
    Changed();
}
void Text::SetAlignment(TextAlignment alignment) {
    _alignment = alignment;
    Changed();
}
void Text::SetWordWrap(bool wrap) {
    _wordWrap = wrap;
    Changed();
}
void Text::SetAutoSize(float smallest) {
    _smallestSize = smallest;
    Changed();
}
// The outline needs no `Changed`: it doesn't move letters, and `Draw` compares its width and
// colour with those of the mesh.
void Text::SetOutlineWidth(float share) { _outlineWidth = share; }
void Text::SetOutlineColor(Color color) { _outlineColor = color; }

Text::Layout& Text::Prepared() const {
    if (!_layout) _layout = std::make_unique<Layout>();
    // The material can bring another font without a field of the text changing, so its version is
    // checked too.
    const uint32_t materialVersion = _material ? _material->Version() : 0;
    if (!_isChanged && materialVersion == _layout->materialVersion) return *_layout;
    _isChanged = false;
    _layout->materialVersion = materialVersion;
    Layout::Source source{.text = _text,
                          .font = _font ? _font : TextStyle::FontOf(_material.Get()),
                          .markup = _markup,
                          .settings = {.size = _size,
                                       .fontSize = _fontSize,
                                       .smallestSize = _smallestSize,
                                       .lineSpacing = _lineSpacing,
                                       .alignment = _alignment,
                                       .anchor = _anchor,
                                       .wordWrap = _wordWrap,
                                       .balancedLines = _wordWrap && GetComponent<BalancedLines>()}};
    if (source != _layout->source)
        _layout->Set(std::move(source));  // clips write fields every frame, usually with the same values
    return *_layout;
}

float Text::PreferredWidth() const { return Prepared().set.preferredWidth; }
float Text::PreferredHeight() const { return Prepared().set.preferredHeight; }
Rect Text::RenderedBounds() const { return Prepared().Bounds(); }
const std::vector<Text::Line>& Text::Lines() const { return Prepared().set.lines; }
Vec2 Text::CaretPosition() const { return Prepared().set.caret; }
Rect Text::Bounds() const { return BoundsInWorld(Object()->ToWorld(), RenderedBounds()); }

std::vector<Text::Character>& Text::Characters() {
    Layout& layout = Prepared();
    // The list is either empty or has one entry for each character, so the sizes tell whether it
    // was made. Until the next layout, repeated calls return the earlier edits.
    if (layout.characters.size() != layout.text.codes.size()) layout.MakeCharacters();
    return layout.characters;
}

void Text::ApplyCharacters() {
    Layout& layout = Prepared();
    // If the text was laid out again after `Characters`, the list is empty by now and the sizes
    // differ; the letters are then drawn as laid out.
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
    // Read before the mesh is made: should the version rise meanwhile, the older number is stored
    // and the next draw makes the mesh again.
    const uint32_t atlas = GlyphAtlas::Get().Version();
    Layout& layout = Prepared();
    if (_color.a <= 0) return;
    if (!layout.emoji.empty()) layout.DrawEmoji(list, Object()->ToWorld(), _color.a);
    if (layout.set.glyphs.empty()) return;

    Layout::Drawn now{.layout = layout.version,
                      .atlas = atlas,
                      .place = Object()->PlaceVersion(),
                      .materials = layout.materialVersion,
                      .color = _color,
                      .outline = _outlineColor,
                      .outlineWidth = _outlineWidth};
    // Folds the versions of the spans' materials into one number: a text material at version 2 and
    // one span's at 5 give 2 * 31 + 5 = 67.
    for (const TextSpan& span : layout.text.spans)
        if (span.material) now.materials = now.materials * 31 + span.material->Version();
    if (now != layout.drawn) layout.MakeMesh(*this, now);

    const std::vector<DrawList::Vertex>& vertices = layout.mesh.Vertices();
    // The area is known once the mesh is made, so a text outside the screen still makes its mesh
    // but adds nothing to the list.
    if (vertices.empty() || !layout.mesh.Area().Overlaps(list.VisibleArea())) return;
    const DrawList::Look look{.texture = &GlyphAtlas::Get().Texture(), .shader = TextStyle::Shader()};
    // Four vertices make a quad, so 48 vertices ask for 12.
    std::memcpy(list.Add(look, int(vertices.size() / 4)), vertices.data(), vertices.size() * sizeof(DrawList::Vertex));
}

#pragma once

#include <string>
#include <vector>

#include "engine/render/Sorting.h"

/// Size and place of an interface element: base of `Text`, or alone on list rows.
class LayoutRect : public RendererBase {
public:
    static void Describe(Description<LayoutRect>& d);
    Vec2 Size() const { return _size; }
    void SetSize(Vec2 size) {
        _size = size;
        OnFieldsChanged();
    }
    /// The local position counted from the parent's centre.
    Vec2 AnchoredPosition() const { return Object()->LocalPosition().XY(); }
    void SetAnchoredPosition(Vec2 position) { Object()->SetLocalPosition(position); }
    Rect Bounds() const override;

protected:
    void Draw(DrawList&) override {}
    Vec2 _size;
};

NAMED_ENUM(TextAlignment, Left, Center, Right);
NAMED_ENUM(TextAnchor, Top, Middle, Bottom, Baseline);

/// Written text. One em is a tenth of the font size in units. Markup: <color=#RRGGBB[AA]>, <size=4.5>, <size=-2>,
/// <size=90%>, <material="Name">, \n. Turn it off for everything players typed.
///
/// Look and font come from the material. The colour tints the letters, its alpha all of them.
class Text : public LayoutRect {
public:
    static void Describe(Description<Text>& d);
    Text();
    ~Text() override;

    const std::string& GetText() const { return _text; }
    void SetText(std::string text);
    void SetMarkup(bool markup);
    float FontSize() const { return _fontSize; }
    void SetFontSize(float size);
    void SetLineSpacing(float share);
    void SetAlignment(TextAlignment alignment);
    void SetWordWrap(bool wrap);
    /// Shrinks the font to fit the rectangle, not below `smallest`; 0 turns it off.
    void SetAutoSize(float smallest);
    /// Overrides the material's outline width, as a fraction of the text size.
    void SetOutlineWidth(float share);
    void SetOutlineColor(Color color);

    // Reading any of these runs the layout immediately.
    float PreferredWidth() const;  // without wrapping
    float PreferredHeight() const;
    Rect RenderedBounds() const;  // local, of the visible glyphs
    struct Line {
        int firstCharacter = 0, characterCount = 0;
        float width = 0, baseline = 0, ascent = 0, descent = 0;
    };
    const std::vector<Line>& Lines() const;
    Vec2 CaretPosition() const;  // local, on the baseline behind the last character

    /// One for every character of the text without its tags, blanks and line breaks included. Outlines and accents
    /// follow it.
    struct Character {
        uint32_t code = 0;
        bool visible = false;  // has a glyph
        float baseline = 0;
        Vec2 vertices[4];  // lower left, upper left, upper right, lower right; local
        Color colors[4];   // the markup's, else white; times the text's own colour
        Vec2 uv[4];        // from 0 to 1 across the letter
        int line = 0;
    };
    /// For typewriters and bent titles: change them, then call `ApplyCharacters`; kept until the next layout.
    std::vector<Character>& Characters();
    void ApplyCharacters();
    /// Restores the characters as they were laid out.
    void ResetCharacters();

    Rect Bounds() const override;
    void OnFieldsChanged() override;

protected:
    void Draw(DrawList& list) override;

private:
    struct Layout;
    Layout& Prepared() const;
    void Changed() { _isChanged = true; }

    std::string _text;
    Asset<class Font> _font;  // instead of the material's
    float _fontSize = 4, _lineSpacing = 1, _smallestSize = 0, _outlineWidth = -1;
    Color _outlineColor{0, 0, 0, 0};
    TextAlignment _alignment = TextAlignment::Center;
    TextAnchor _anchor = TextAnchor::Middle;
    bool _markup = true, _wordWrap = false;
    mutable bool _isChanged = true;
    mutable std::unique_ptr<Layout> _layout;
};

/*
 * Turns UTF-8 text into a list of characters, each with the index of a span that holds its size,
 * material and colour. `MarkedText::Read` walks the bytes and hands what looks like a tag to
 * `Tags`, which keeps the open ones in a stack and appends a span after every tag it knows.
 * Characters take the newest span.
 */
#include "engine/text/TextMarkup.h"

#include <charconv>
#include <optional>

#include "engine/core/LoadContext.h"
#include "engine/render/Material.h"
#include "engine/util/Unicode.h"

namespace {

std::optional<float> ReadNumber(std::string_view text) {
    if (text.starts_with('+')) text.remove_prefix(1);
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // `from_chars` stops at the first character it can't use, so comparing the end turns down
    // "4.5x". It also reads "inf", which is no usable size.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
    return number;
}

}  // namespace

/// The open tags. Closing one restores the value around it.
class MarkedText::Tags {
public:
    // Makes the first span before any character is read; `Open` and `Read` count on there being
    // one.
    Tags(MarkedText& text, float fontSize) : _text(text), _fontSize(fontSize) { Apply(); }

    /// Returns false if the tag is unknown and should be shown as plain text.
    bool Read(std::string_view tag) {
        const size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        if (name == "/font") {
            Close("material", true);
        } else if (name == "/color" || name == "/size" || name == "/material") {
            // Closes just its own tag: a size opened inside a colour outlasts the colour's closing
            // tag.
            Close(name.substr(1), false);
        } else if (name == "color" || name == "size" || name == "material") {
            std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
            if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
                value = value.substr(1, value.size() - 2);
            Open(name, value);
        } else {
            return false;
        }
        Apply();
        return true;
    }

private:
    struct Tag {
        std::string_view name;
        TextSpan span;  // only what the tag's name says counts
    };

    /// A tag with an invalid value is pushed too, without effect, so that its closing tag matches.
    void Open(std::string_view name, std::string_view value) {
        Tag tag{name, _text.spans.back()};
        if (name == "color") {
            if (ParseColor(value, tag.span.color)) tag.span.isColored = true;
        } else if (name == "size") {
            const bool isShare = value.ends_with('%'), isRelative = value.starts_with('-') || value.starts_with('+');
            if (const auto number = ReadNumber(isShare ? value.substr(0, value.size() - 1) : value)) {
                // Shares and signed sizes count from the text's own size, not the surrounding
                // tag's: at 4, 90% gives 3.6 and -2 gives 2. The percent sign is checked first, so
                // -50% is a share, which the clamp raises to 0.
                const float size = isShare ? _fontSize * *number / 100 : isRelative ? _fontSize + *number : *number;
                tag.span.size = std::clamp(size, 0.f, 1000.f);
            }
        } else if (auto material = Load<Material>("Materials/" + std::string(value))) {
            tag.span.material = std::move(material);
        }
        _open.push_back(std::move(tag));
    }

    void Close(std::string_view name, bool withAllInside) {
        // Searches from the innermost tag outwards; a closing tag without an open one removes
        // nothing.
        for (size_t i = _open.size(); i-- > 0;) {
            if (_open[i].name != name) continue;
            _open.erase(_open.begin() + long(i), withAllInside ? _open.end() : _open.begin() + long(i) + 1);
            return;
        }
    }

    void Apply() {
        TextSpan span{.size = _fontSize};
        // Replays the open tags from the outside in, so inner ones win. A tag's other fields were
        // copied when it was opened and may come from a tag closed since, so they are left out.
        for (const Tag& tag : _open) {
            if (tag.name == "size")
                span.size = tag.span.size;
            else if (tag.name == "material")
                span.material = tag.span.material;
            else {
                span.isColored = tag.span.isColored;
                span.color = tag.span.color;
            }
        }
        _text.spans.push_back(std::move(span));
    }

    MarkedText& _text;
    float _fontSize;
    std::vector<Tag> _open;
};

void MarkedText::Read(std::string_view text, bool markup, float fontSize) {
    codes.clear();
    spanOf.clear();
    spans.clear();
    codes.reserve(text.size());
    spanOf.reserve(text.size());
    Tags tags(*this, fontSize);
    for (size_t i = 0; i < text.size();) {
        if (markup && text[i] == '<') {
            // A '<' with no '>' within this many bytes is shown as plain text.
            constexpr size_t longest = 128;
            const std::string_view rest = text.substr(i + 1, longest);
            if (const size_t end = rest.find('>'); end != rest.npos && tags.Read(rest.substr(0, end))) {
                // `end` is counted from behind the '<', so 2 more skip both brackets: 8 bytes for
                // a tag of 6 letters.
                i += end + 2;
                continue;
            }
        }
        char32_t code = 0;
        if (markup && text.substr(i, 2) == "\\n") {
            code = '\n';
            i += 2;
        } else {
            DecodeUtf8(text, i, code);
        }
        if (code == '\t') code = ' ';
        if (code < ' ' && code != '\n') continue;
        codes.push_back(code);
        // Indexes stop at 65535, the most that `spanOf` can hold; characters after that share this
        // span.
        spanOf.push_back(uint16_t(std::min<size_t>(spans.size() - 1, UINT16_MAX)));
    }
}

/*
 * Checks how tags in a text become styles. MarkedText reads the text into character codes and
 * spans of equal style, and Shown prints both as one string with the style in braces wherever it
 * changes. Each case then compares that string, so a style that ends too early, too late or not at
 * all moves or alters a brace.
 */
#include "engine/render/Material.h"
#include "engine/test/TestEngine.h"
#include "engine/text/TextMarkup.h"
#include "engine/util/Unicode.h"

namespace {

/// Returns the text with {size colour material} wherever its style changes; initial values are omitted.
std::string Shown(std::string_view text, bool markup) {
    MarkedText marked;
    // The last argument is the size that the text starts with.
    marked.Read(text, markup, 4);
    std::string shown, before;
    for (size_t i = 0; i < marked.codes.size(); ++i) {
        const TextSpan& span = marked.spans[marked.spanOf[i]];
        std::string look;
        // Ten times the size as a whole number, so 2.5 prints as "25".
        if (span.size != 4) look += std::to_string(int(span.size * 10));
        // Rounds each part to one of three signs: 80 in hexadecimal is about 0.5 and prints as
        // "8".
        if (span.isColored)
            for (const float part : {span.color.r, span.color.g, span.color.b, span.color.a})
                look += (part > 0.6f ? "F" : part > 0.3f ? "8" : "0");
        if (span.material) look += span.material->Name();
        // A return to the initial style prints "{}", while text that starts in it gets no braces.
        if (look != before) shown += "{" + look + "}";
        before = look;
        AppendUtf8(shown, marked.codes[i]);
    }
    return shown;
}

}  // namespace

TEST(TextMarkup, ClosingTagsRestoreTheOuterStyle) {
    struct Case {
        const char* text;
        const char* shown;
    };
    // Percentages refer to the initial size, not the surrounding one: within size 6, 50% gives 2,
    // and another 50% inside that still gives 2. Signed values are added to it, so -1.5 gives 2.5
    // and +2 gives 6. The closing font tag ends everything opened since the material, the material
    // included, but leaves the red from before it.
    const Case cases[] = {
        {"a<color=#FF0000>b<color=#00FF0080>c</color>d</color>e", "a{F00F}b{0F08}c{F00F}d{}e"},
        {"<size=6>a<size=50%>b<size=50%>c</size></size>d</size><size=-1.5>e</size><size=+2>f",
         "{60}a{20}bc{60}d{25}e{60}f"},
        {"<color=#FF0000><size=2>a</color>b</size>c", "{20F00F}a{20}b{}c"},
        {"<color=#FF0000><material=\"CountText\"><color=#0000FF><size=2>1st</font> place",
         "{2000FFCountText}1st{F00F} place"},
        {"<material=\"CountText\">a<color=#FF0000>b</material>c</color>d", "{CountText}a{F00FCountText}b{F00F}c{}d"},
        // Unreadable values change nothing, and their closing tags close them alone.
        {"<color=#FF0000>a<color=red>b</color>c</color>d", "{F00F}abc{}d"},
        {"<size=>a<size=1e99>b<size=nan>c<color>d<color=#12345G>e<material=\"Nothing\">f", "abcdef"},
        {"a</color>b</font>c", "abc"},
        // Everything else is text.
        {"<b>a</b> 1 < 2 <colored> <color=#FF0000", "<b>a</b> 1 < 2 <colored> <color=#FF0000"},
        {"a\\nb\nc", "a\nb\nc"},
    };
    TestEngine engine;
    for (const auto& [text, shown] : cases) EXPECT_EQ(Shown(text, true), shown);
    // Without markup even the written "\\n" stays as two characters.
    EXPECT_EQ(Shown("<size=90%>\\n", false), "<size=90%>\\n");  // this could be a player's name
}

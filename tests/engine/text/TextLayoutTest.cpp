/*
 * Checks how a text is split into lines and where its characters stand. The tests build a Text,
 * change its settings and read back its lines, characters, preferred width or rendered bounds. Box
 * widths are often measured with WidthOf from a sample, so the expected breaks follow the font
 * instead of fixed numbers. Seen turns the layout into a string with "|" between lines, which lets
 * most line breaks and reading orders be compared at a glance.
 */
#include "engine/render/Material.h"
#include "engine/test/TestEngine.h"
#include "engine/text/BalancedLines.h"
#include "engine/text/Text.h"
#include "engine/util/Random.h"
#include "engine/util/Unicode.h"

namespace {

Text* MakeText(std::string text = "") {
    auto* const made = CreateObject("Text")->AddComponent<Text>();
    made->SetText(std::move(text));
    return made;
}

float WidthOf(const char* text) { return MakeText(text)->PreferredWidth(); }

/// Line by line, as the letters follow each other from left to right.
std::string Seen(Text& text) {
    std::string seen;
    for (const Text::Line& line : text.Lines()) {
        // A line refers to its characters by index. They are copied because sorting the text's own
        // would disturb it.
        const auto first = text.Characters().begin() + line.firstCharacter;
        std::vector<Text::Character> letters(first, first + line.characterCount);
        // Blanks are not visible, so "nnn nnn" is seen as "nnnnnn".
        std::erase_if(letters, [](const Text::Character& letter) { return !letter.visible; });
        // Orders by the left edge on screen, which differs from the order of writing where a
        // script runs from the right.
        std::sort(letters.begin(), letters.end(), [](auto& a, auto& b) { return a.vertices[0].x < b.vertices[0].x; });
        // An empty line between others gives "||", but one at the very start leaves no mark.
        if (!seen.empty()) seen += '|';
        for (const Text::Character& letter : letters) AppendUtf8(seen, letter.code);
    }
    return seen;
}

}  // namespace

TEST(TextLayout, AnEmIsATenthOfTheFontSizeAndBlanksCount) {
    TestEngine engine;
    const float blank = WidthOf("a b") - WidthOf("ab");
    EXPECT_GT(blank, 0.05f);
    // Two blanks in front and three in the middle make five.
    EXPECT_NEAR(WidthOf("  a   b") - WidthOf("ab"), 5 * blank, 0.01f);

    Text* const text = MakeText("H");
    const float height = text->RenderedBounds().Height();
    // The initial font size is 4, so an em is 0.4 units and a capital about 0.29 high.
    EXPECT_NEAR(height, 0.4f * 0.73f, 0.4f * 0.05f);  // the font's capitals
    EXPECT_NEAR(text->RenderedBounds().Center().y, 0, 0.01f);
    text->SetFontSize(8);
    EXPECT_NEAR(text->RenderedBounds().Height(), 2 * height, 0.001f);
}

TEST(TextLayout, ADigitOfAnotherFontStandsLikeItsNeighbours) {
    TestEngine engine;
    const auto boundsOf = [](const char* digit) {
        Text* const text = MakeText(digit);
        text->SetSharedMaterial(Load<Material>("Materials/CountText"));
        text->SetFontSize(10);
        return text->RenderedBounds();
    };
    // At font size 10 an em is one unit, so the tolerance of 0.01 is a hundredth of an em.
    const Rect main = boundsOf("8"), other = boundsOf("7");
    EXPECT_NEAR(main.Center().y, 0, 0.01f);
    for (const Rect& digit : {main, other}) EXPECT_NEAR(digit.Center().x, 0, 0.01f);
    EXPECT_NEAR(other.min.y, main.min.y, 0.01f);
    EXPECT_NEAR(other.max.y, main.max.y, 0.01f);
}

TEST(TextLayout, WrapsAtBlanksAndBreaksOnlyWordsThatFitNoLine) {
    struct Case {
        const char* text;
        const char* seen;
    };
    // Six letters and one blank fit a line, but seven letters do not. In "n nnnnnnnnn n" the nine
    // letters therefore move to a line of their own and break after six, and the last word joins
    // the remaining three.
    const Case cases[] = {
        {"nnn nnn nn", "nnnnnn|nn"},
        {"nnn    nnn n", "nnn|nnnn"},  // blanks at the end of a line take no room in it
        {"nnn nnnn nnn", "nnn|nnnn|nnn"},
        {"n nnnnnnnnn n", "n|nnnnnn|nnnn"},
        {"nnn\n\nnnn nnn nnn", "nnn||nnnnnn|nnn"},
        {"nnnnnne\u0301n", "nnnnnn|en"},  // an accent stays with its letter
        {"", ""},
    };
    TestEngine engine;
    for (const auto& [written, seen] : cases) {
        Text* const text = MakeText(written);
        text->SetWordWrap(true);
        // The small addition keeps rounding from breaking a line that fits exactly.
        text->SetSize({WidthOf("nnn nnn") + 0.001f, 0});
        EXPECT_EQ(Seen(*text), seen) << written;
        for (const Text::Line& line : text->Lines()) EXPECT_LE(line.width, text->Size().x);
    }
}

TEST(TextLayout, CentersLinesWithoutTheBlanksBesideTheirBreaks) {
    TestEngine engine;
    Text* const text = MakeText("nnn \n nn  ");
    const std::vector<Text::Character>& letters = text->Characters();
    // The left edge of the first letter must mirror the right edge of the third. A blank counted
    // before the break would push both to the left.
    EXPECT_NEAR(letters[0].vertices[0].x, -letters[2].vertices[2].x, 0.01f);
    // The blank at the start of the second line is dropped, but the two at its end belong to its
    // width.
    EXPECT_NEAR(text->Lines()[1].width, WidthOf("nn  "), 0.001f);  // a caret may stand behind the last blanks
}

TEST(TextLayout, BalancesLinesWithoutAddingOne) {
    struct Case {
        const char* text;
        const char* seen;
    };
    // Three pairs fit a line. Filling lines greedily would split four pairs into three and one;
    // balanced they become two and two, still in two lines. Seven words need three lines either
    // way, and text behind a written break is balanced by itself.
    const Case cases[] = {
        {"nn nn nn nn", "nnnn|nnnn"},      {"nn nn nn nn nn nn n", "nnnn|nnnn|nnnnn"},
        {"n nnnnnn nn", "n|nnnnnn|nn"},  // keeps words whole
        {"nn nn nn nn\nn", "nnnn|nnnn|n"}, {"nn nn", "nnnn"},
    };
    TestEngine engine;
    for (const auto& [written, seen] : cases) {
        Text* const text = MakeText(written);
        text->SetWordWrap(true);
        text->Object()->AddComponent<BalancedLines>();
        text->SetSize({WidthOf("nn nn nn") + 0.001f, 0});
        EXPECT_EQ(Seen(*text), seen) << written;
    }
}

TEST(TextLayout, ShrinksUntilItFits) {
    TestEngine engine;
    for (const bool wrap : {false, true}) {
        Text* const text = MakeText("Continue with all the boosters");
        text->SetWordWrap(wrap);
        // The argument is the smallest font size that shrinking may reach.
        text->SetAutoSize(0.5f);
        text->SetSize({2, 0.6f});
        const Rect bounds = text->RenderedBounds();
        EXPECT_LE(bounds.Width(), 2);
        EXPECT_LE(bounds.Height(), 0.6f);
        // Shrinking must stop near the size that fits, not far below it.
        EXPECT_GT(bounds.Width(), 1.5f);
        text->SetAutoSize(3);
        // At size 3 the text no longer fits. The box has 2 + 0.6 = 2.6, and the sum exceeds it
        // whether the text sticks out sideways or, when wrapped, in height.
        EXPECT_GT(text->RenderedBounds().Size().y + text->RenderedBounds().Size().x, 2.6f);  // not below the smallest
    }
}

TEST(TextLayout, ReadsFromTheRightWhereTheScriptDoes) {
    struct Case {
        const char* written;
        const char* seen;
    };
    // Written order and the order seen from left to right. A number inside Hebrew text keeps its
    // digits in order, so "12" does not become "21".
    const Case cases[] = {
        {"abc אבג", "abcגבא"},
        {"אב 12 גד", "דג12בא"},
        {"אב (x) גד", "דג)x(בא"},  // brackets are drawn mirrored
        {"אב\nab", "בא|ab"},
    };
    TestEngine engine;
    for (const auto& [written, seen] : cases) EXPECT_EQ(Seen(*MakeText(written)), seen) << written;
    EXPECT_LT(WidthOf("ببب"), WidthOf("ب") * 2);  // joined letters are slimmer
}

TEST(TextLayout, PiledUpAccentsStayOffTheLinesAboveAndBelow) {
    const std::pair<const char*, const char*> cases[] = {
        {"ж", "\u0301"}, {"ж", "\u0323"}, {"ขี", "\u0E49"}, {"ຂູ", "\u0EC9"}, {"بّ", "\u064E"}, {"ཀོ", "\u0F7E"},
    };
    TestEngine engine;
    // An em is a tenth of the font size.
    const float em = MakeText()->FontSize() / 10;
    for (const auto& [letter, accent] : cases) {
        std::string typed = letter;
        // A joiner follows each accent, so the pile is not one plain run of the same sign.
        for (int i = 0; i < 20; ++i) typed += std::string(accent) + "\u200D";
        Text* const text = MakeText(typed);
        const float baseline = text->Lines()[0].baseline;
        // With an em of 0.4 the pile may reach about 0.48 above the baseline and 0.28 below it.
        EXPECT_LE(text->RenderedBounds().max.y, baseline + 1.21f * em) << typed;
        EXPECT_GE(text->RenderedBounds().min.y, baseline - 0.71f * em) << typed;
        // Dropping all the accents would satisfy the limits too, so the text must stay taller than
        // the bare letter.
        EXPECT_GT(text->RenderedBounds().Height(), MakeText(letter)->RenderedBounds().Height())
            << typed << " keeps one";
    }
}

TEST(TextLayout, ACharacterThatNoFontHasIsABoxUnlessItIsInvisible) {
    TestEngine engine;
    // U+0378 is not assigned to any character, and Seen lists it because its box is visible.
    EXPECT_EQ(Seen(*MakeText("a\u0378b")), "a\u0378b");
    for (const char* const invisible : {"\u200D", "\uFE0F", "\uFEFF", "\u061C", "\u3164", "\U000E0067\U000E007F"}) {
        const std::string text = std::string("a") + invisible + "b";
        EXPECT_EQ(Seen(*MakeText(text)), "ab") << text;
        EXPECT_FLOAT_EQ(WidthOf(text.c_str()), WidthOf("ab")) << text;
    }
}

TEST(TextLayout, OneLongClusterBreaksToo) {
    TestEngine engine;
    std::string typed;
    // The Thai vowel has no consonant to stand on, and the run offers no blank to break at.
    for (int i = 0; i < 40; ++i) typed += "\u0E33";
    Text* const text = MakeText(typed);
    text->SetWordWrap(true);
    text->SetSize({1.5f, 0});
    EXPECT_GT(text->Lines().size(), 2u);
    for (const Text::Line& line : text->Lines()) EXPECT_LE(line.width, 1.5f);
}

TEST(TextLayout, TakesWhateverPlayersType) {
    // Fragments that are joined at random: scripts in both directions, joiners and direction
    // controls, broken UTF-8, control characters, and tags with good, odd or missing parts.
    const char* const pieces[] = {"a",
                                  " ",
                                  "\n",
                                  "ﬁ",
                                  "e\u0301",
                                  "\u0301",
                                  "\u200D",
                                  "\u202E",
                                  "\u2067",
                                  "ש",
                                  "مر",
                                  "स्ते",
                                  "你",
                                  "👩‍👩‍👧",
                                  "\uE000",
                                  "\xFF",
                                  "\xE4\xBD",
                                  "\xED\xA0\x80",
                                  "<size=200>",
                                  "<size=-9>",
                                  "<color=#12345678>",
                                  "</font>",
                                  "<",
                                  "\t",
                                  "\x01",
                                  "-"};
    TestEngine engine;
    Text* const text = MakeText();
    text->SetSize({1.5f, 1});
    for (int i = 0; i < 400; ++i) {
        std::string typed;
        // Counts down to zero inclusive, so at least one piece is typed.
        for (int k = Random::Integer(0, 12); k >= 0; --k) typed += pieces[Random::Integer(0, int(std::size(pieces)))];
        text->SetText(typed);
        // The settings change in cycles of 2, 3 and 5 rounds, so every combination comes up within
        // 30.
        text->SetMarkup(i % 2);
        text->SetWordWrap(i % 3);
        text->SetAutoSize(float(i % 5));
        size_t characters = text->Lines().size() - 1;  // the line breaks
        for (const Text::Line& line : text->Lines()) characters += size_t(line.characterCount);
        // Gaps between lines that no written line break accounts for. Three lines with one "\n"
        // have two gaps, one of them from wrapping. Without these, the counts of the lines and the
        // written breaks must add up to all characters, so none is lost or listed twice.
        const size_t wrapped =
            text->Lines().size() - 1 - size_t(std::ranges::count(text->Characters(), U'\n', &Text::Character::code));
        EXPECT_EQ(characters - wrapped, text->Characters().size()) << typed;
        const Rect bounds = text->RenderedBounds();
        // One sum tests all four, as it is not finite if any of them is infinite or not a number.
        EXPECT_TRUE(std::isfinite(bounds.min.x + bounds.min.y + bounds.max.x + bounds.max.y)) << typed;
    }
}

TEST(TextLayout, ChangedCharactersStayUntilTheTextChanges) {
    TestEngine engine;
    Text* const text = MakeText("Wow!");
    for (Text::Character& character : text->Characters()) character.vertices[0].x += 5;
    text->ApplyCharacters();
    // The first letter starts near zero and was moved by 5, so 3 tells the two places apart.
    const auto isMoved = [&] { return text->Characters()[0].vertices[0].x > 3; };
    text->SetAlpha(0.5f);
    // The same text again is no change and must keep the moved letter.
    text->SetText("Wow!");
    text->OnFieldsChanged();  // as a clip does in every frame that fades it
    engine.Step();
    EXPECT_TRUE(isMoved());
    text->ResetCharacters();
    EXPECT_FALSE(isMoved());
}

/*
 * Covers text handling beyond plain ASCII: cutting by length, lower case, trimming, regular
 * expressions, and the encodings used for hashes, addresses and binary data. Inputs are UTF-8, and
 * many hold characters of several bytes or broken bytes, since that is where byte-wise code goes
 * wrong. One test replaces the global log sink for a while and has to put it back.
 */
#include "engine/util/Encoding.h"
#include "engine/util/Regex.h"
#include "engine/util/Unicode.h"

TEST(Unicode, CutsNeverSplitACharacter) {
    const std::string text = "aé😀b";  // 1 + 2 + 4 + 1 bytes, 1 + 1 + 2 + 1 units
    EXPECT_EQ(Utf16Length(text), 5u);
    // The index is the limit. A limit of 3 would end between the two units of the emoji, so the
    // result stays at two units until the limit is 4.
    const char* byUnits[] = {"", "a", "aé", "aé", "aé😀", "aé😀b", "aé😀b"};
    for (size_t i = 0; i < std::size(byUnits); ++i) EXPECT_EQ(CutToUtf16Length(text, i), byUnits[i]) << i;
    // The characters end at bytes 1, 3, 7 and 8, so limits 4 to 6 all give the first three bytes.
    const char* byBytes[] = {"", "a", "a", "aé", "aé", "aé", "aé", "aé😀", "aé😀b", "aé😀b"};
    for (size_t i = 0; i < std::size(byBytes); ++i) EXPECT_EQ(CutToBytes(text, i), byBytes[i]) << i;
    EXPECT_EQ(CutToUtf16Length("a🇫🇷b", 3), "a");  // a flag is one emoji of two characters
    // A combining vowel sign may be cut off, unlike half of a flag, because the remaining letter
    // is still a proper character.
    EXPECT_EQ(CutToUtf16Length("हि", 1), "ह");
    EXPECT_EQ(FromUtf16(ToUtf16(text)), text);
    EXPECT_EQ(FromUtf16(u"\xD83D!"), "\uFFFD!");
}

TEST(Unicode, LowerCaseOfAllScripts) {
    EXPECT_EQ(ToLower("IĞÜŞÖÇ İstanbul ÀÉ ΑΣ ДЖ ß ǅ Ⅷ 漢字 😀"), "iğüşöç istanbul àé ασ дж ß ǆ ⅷ 漢字 😀");
}

TEST(Unicode, TrimsWhiteSpaceOfAllScripts) {
    const std::pair<const char*, const char*> cases[] = {
        {"\u3000\u00A0 a b\t\n", "a b"}, {" \u2003 ", ""}, {"", ""}, {"x", "x"}};
    for (auto& [text, trimmed] : cases) EXPECT_EQ(Trim(text), trimmed);
}

TEST(Regex, SearchesAndReplaces) {
    EXPECT_EQ(Regex("<\\/?[a-z][a-z0-9]*[^<>]*>|<!--.*?-->").Replace("<b>fat</b> < 3 <!-- x --><B>", ""),
              "fat < 3 <B>");
    EXPECT_EQ(Regex("\\s{2,}").Replace("a \u2003b  c", " "), "a b c");
    // Without a group 1, $1 stays literal. Empty matches advance by a whole character, so é is not
    // torn apart; the matches are before é, the x itself, before 1 and at the end.
    EXPECT_EQ(Regex("x*").Replace("éx1", "$1-"), "$1-é$1-$1-1$1-");
    EXPECT_TRUE(Regex("^ğ\\w+$", true).Matches("Ğüş"));
    EXPECT_EQ(Regex("(Code.*)UserInfo").Find("an error Code=7 UserInfo x", 1), "Code=7 ");
    // The pattern matches through b, but group 1 took no part in it, so there is nothing to
    // return.
    EXPECT_FALSE(Regex("(a)|b").Find("b", 1));
    EXPECT_TRUE(Regex("b").Matches("\xC3\xC3 b"));
}

TEST(Regex, GivesUpOnRunawaySearches) {
    std::vector<EngineLogLine> lines;
    const auto old = EngineLog::SetSink([&](const EngineLogLine& line) { lines.push_back(line); });
    // The ways to split the run of a's double with each letter, so the search must stop at a
    // limit. No match is the answer either way; the log line tells that it gave up.
    EXPECT_FALSE(Regex("(a+)+$").Matches(std::string(50, 'a') + "b"));
    EXPECT_FALSE(Regex("(").Matches("("));
    // The sink refers to a local vector, so the old one must return before the test ends.
    EngineLog::SetSink(old);
    EXPECT_EQ(lines.size(), 2u);
}

TEST(Encoding, KnownAnswers) {
    EXPECT_EQ(Md5("The quick brown fox jumps over the lazy dog"), "9e107d9d372bb6826bd81d3542a419d6");
    EXPECT_EQ(PercentEncode("a b/ü+~"), "a%20b%2F%C3%BC%2B~");
    EXPECT_EQ(PercentDecode("a%20b%2f%C3%BC+%zz%4"), "a b/ü+%zz%4");
    // The explicit length keeps the leading zero byte, and these three bytes encode to both
    // special characters, / and +.
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xFF\xFE", 3), "AP/+"}};
    for (auto& [bytes, text] : cases) {
        EXPECT_EQ(Base64Encode(bytes), text);
        EXPECT_EQ(Base64Decode(text), bytes);
    }
    // Decoding is strict: missing padding, foreign characters and the URL-safe minus are refused.
    for (const char* broken : {"Zg", "Zg=", "Zm9v!", "Z", "Zm9-"}) EXPECT_FALSE(Base64Decode(broken)) << broken;
    EXPECT_TRUE(Regex("^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$").Matches(NewGuidText()));
    EXPECT_NE(NewGuidText(), NewGuidText());
}

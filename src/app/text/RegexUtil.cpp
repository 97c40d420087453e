/*
 * Cleans text in two independent ways: a chain of regular expressions strips markup, and a walk
 * over the code points keeps, replaces or drops each character by a fixed set.
 */
#include "app/text/RegexUtil.h"

#include <unicode/unorm2.h>

#include "engine/util/Regex.h"
#include "engine/util/Unicode.h"

/// Letters that have no accent to lose, and what people write instead.
static const std::unordered_map<char32_t, std::string_view> PlainLetters{
    {U'Æ', "Ae"}, {U'æ', "ae"}, {U'Đ', "D"}, {U'đ', "d"}, {U'Ð', "D"},  {U'ð', "d"}, {U'Ə', "E"},
    {U'ə', "e"},  {U'Ħ', "H"},  {U'ħ', "h"}, {U'Ł', "L"}, {U'ł', "l"},  {U'Ŋ', "N"}, {U'ŋ', "n"},
    {U'Ø', "O"},  {U'ø', "o"},  {U'Ŧ', "T"}, {U'ŧ', "t"}, {U'Þ', "Th"}, {U'þ', "th"}};

/// Returns the letter without its last accent; 0 if it has none.
static char32_t WithoutAccent(char32_t letter) {
    // Undoes one step of composition only: "ấ" gives "â", not "a". The caller repeats this until a
    // letter fits, so as many accents as possible stay.
    UErrorCode error = U_ZERO_ERROR;
    const UNormalizer2* const composer = unorm2_getNFCInstance(&error);
    char16_t parts[4];
    const int32_t length = unorm2_getRawDecomposition(composer, UChar32(letter), parts, 4, &error);
    return length > 1 && U_SUCCESS(error) ? parts[0] : 0;
}

std::string RegexUtil::TrimTags(std::string text) {
    static const Regex quotes("[\u2018\u2019]"), blanks("\\s{2,}"), tags("</?[a-z][a-z0-9]*[^<>]*>|<!--[\\s\\S]*?-->"),
        leading("^\\s+");
    // Runs from the inside out. Leading spaces go last because removing a tag can expose them, as
    // in "<b> a".
    return leading.Replace(tags.Replace(blanks.Replace(quotes.Replace(text, "'"), " "), ""), "");
}

std::string RegexUtil::TrimUnavailableCharacters(const std::string& text) {
    static constexpr std::u32string_view available =
        U"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789 !$%&'()+,-./:;=?\\_~`"
        U"¡ÀÁÂÃÄÇÈÉÊËÌÍÎÏÑÒÓÔÕÖÙÚÛÜßàáâãäçèéêëìíîïñòóôõöùúûüÿčĞğİıŒœŞşŸ₩₽";
    std::string kept;
    char32_t code = 0;
    for (size_t position = 0; position < text.size();) {
        // `DecodeUtf8` must move `position` on failure too, or this loop would not end.
        if (!DecodeUtf8(text, position, code)) continue;
        // These letters have no decomposition, so the loop below would drop them.
        if (const auto plain = PlainLetters.find(code); plain != PlainLetters.end()) {
            kept += plain->second;
            continue;
        }
        while (code && available.find(code) == available.npos) code = WithoutAccent(code);
        // The code is 0 when no simpler form is available, as for "<".
        if (code) AppendUtf8(kept, code);
    }
    return kept;
}

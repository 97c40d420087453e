#include "home/teams/PlayerText.h"

#include <unicode/unorm2.h>

#include "engine/util/Regex.h"
#include "engine/util/Unicode.h"
#include "home/profile/TypedName.h"
#include "home/teams/EmojiUtils.h"

static bool IsPlain(std::string_view text) {
    return std::ranges::all_of(text, [](char letter) { return letter >= ' ' && letter <= '~'; });
}

/// Joins letters with the accents that were typed behind them: hardly any font has such accents alone.
static std::u16string Composed(const std::u16string& text) {
    UErrorCode error = U_ZERO_ERROR;
    const UNormalizer2* const composer = unorm2_getNFCInstance(&error);
    std::u16string composed(text.size() * 3, 0);  // composing at most triples the length
    const int32_t length = unorm2_normalize(composer, text.data(), int32_t(text.size()), composed.data(),
                                            int32_t(composed.size()), &error);
    if (U_FAILURE(error)) return text;
    composed.resize(size_t(length));
    return composed;
}

std::string PlayerText::ForDisplay(std::string_view text, size_t limit) {
    const std::string_view kept = CutToUtf16Length(text, limit);
    const char* const ending = kept.size() < text.size() ? "…" : "";
    if (IsPlain(kept)) return std::string(kept) + ending;

    // Invisible characters count as accents, since a stack of accents continues across them.
    static const Regex breaks("[\\p{Cc}\\p{Zl}\\p{Zp}]+"), stackedAccents("(?<=[\\p{M}\\p{Cf}]{2})[\\p{M}\\p{Cf}]+");
    const std::string valid = FromUtf16(Composed(ToUtf16(kept)));
    return EmojiUtils::ParseEmojis(stackedAccents.Replace(breaks.Replace(valid, " "), "")) + ending;
}

std::string PlayerText::Name(std::string_view name) {
    if (IsPlain(name)) return ForDisplay(name, TypedName::MaxLength);
    static const Regex directions("[\u202A-\u202E\u2066-\u2069]+");
    return "\u2068" + ForDisplay(directions.Replace(std::string(name), ""), TypedName::MaxLength) + "\u2069";
}

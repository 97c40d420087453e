#include "home/teams/PlayerText.h"

#include "engine/util/Regex.h"
#include "engine/util/Unicode.h"
#include "home/profile/TypedName.h"
#include "home/teams/EmojiUtils.h"

static bool IsPlain(std::string_view text) {
    return std::ranges::all_of(text, [](char letter) { return letter >= ' ' && letter <= '~'; });
}

std::string PlayerText::ForDisplay(std::string_view text, size_t limit) {
    const std::string composed = IsPlain(text) ? std::string(text) : Composed(text);
    const std::string_view kept = CutToUtf16Length(composed, limit);
    const char* const ending = kept.size() < composed.size() ? "…" : "";
    if (IsPlain(kept)) return std::string(kept) + ending;

    static const Regex breaks("[\\p{Cc}\\p{Zl}\\p{Zp}]+");
    return EmojiUtils::ParseEmojis(breaks.Replace(kept, " ")) + ending;
}

std::string PlayerText::Name(std::string_view name) {
    if (IsPlain(name)) return ForDisplay(name, TypedName::MaxLength);
    static const Regex directions("[\u202A-\u202E\u2066-\u2069]+");
    return "\u2068" + ForDisplay(directions.Replace(std::string(name), ""), TypedName::MaxLength) + "\u2069";
}

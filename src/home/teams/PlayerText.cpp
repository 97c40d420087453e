#include "home/teams/PlayerText.h"

#include "engine/util/Regex.h"
#include "engine/util/Unicode.h"
#include "home/profile/TypedName.h"
#include "home/teams/EmojiUtils.h"

std::string PlayerText::ForDisplay(std::string_view text, size_t limit) {
    const std::string_view kept = CutToUtf16Length(text, limit);
    const char* const ending = kept.size() < text.size() ? "…" : "";
    if (std::ranges::all_of(kept, [](char letter) { return letter >= ' ' && letter <= '~'; }))
        return std::string(kept) + ending;

    // Invisible characters count as accents, since a stack of accents continues across them.
    static const Regex breaks("[\\p{Cc}\\p{Zl}\\p{Zp}]+"), stackedAccents("(?<=[\\p{M}\\p{Cf}]{2})[\\p{M}\\p{Cf}]+");
    const std::string valid = FromUtf16(ToUtf16(kept));
    return EmojiUtils::ParseEmojis(stackedAccents.Replace(breaks.Replace(valid, " "), "")) + ending;
}

std::string PlayerText::Name(std::string_view name) { return ForDisplay(name, TypedName::MaxLength); }

#include "home/teams/EmojiUtils.h"

#include <charconv>
#include <ranges>

#include "app/log/LogManager.h"
#include "engine/util/Unicode.h"

namespace {

constexpr size_t LongestSequence = 4;
constexpr char16_t PresentationSelector = 0xFE0F;

std::unordered_map<std::u16string, char16_t> emojiModificationDict;

std::optional<uint32_t> ParseNumber(std::string_view text, int base, uint32_t largest) {
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base);
    if (error != std::errc() || end != text.data() + text.size() || value > largest) return std::nullopt;
    return value;
}

bool ReadLine(std::string_view line) {
    const size_t colon = line.find(':');
    if (colon == line.npos) return false;
    std::string sequence;
    for (const auto digits : std::views::split(line.substr(0, colon), '-')) {
        const auto code = ParseNumber({digits.begin(), digits.end()}, 16, 0x10FFFF);
        if (!code) return false;
        AppendUtf8(sequence, *code);
    }
    const auto character = ParseNumber(line.substr(colon + 1), 10, 0xFFFF);
    if (character) emojiModificationDict[ToUtf16(sequence)] = char16_t(*character);
    return character.has_value();
}

}  // namespace

void EmojiUtils::LoadEmojiLib() {
    const Asset<PlainText> table = Load<PlainText>(EmojiUnicodeLibFilePath);
    if (!table) return LogManager::LogError(LogTag::EmojiUtil, "Could not load EmojiUnicodeLib from Resources!");
    ReadTable(table->text);
    LogManager::LogInfo(LogTag::EmojiUtil, "Emoji dictionary loaded successfully.");
}

void EmojiUtils::ReadTable(std::string_view table) {
    emojiModificationDict.clear();
    while (!table.empty()) {
        const size_t end = std::min(table.find('\n'), table.size());
        std::string_view line = table.substr(0, end);
        table.remove_prefix(std::min(end + 1, table.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.size() <= 1) break;
        if (!ReadLine(line))
            LogManager::LogError(LogTag::EmojiUtil,
                                 Format("Error occured while loading emoji dictionary! Error: {0}", std::string(line)));
    }
}

bool EmojiUtils::IsEmoji(std::string_view input) { return emojiModificationDict.contains(ToUtf16(input)); }

std::string EmojiUtils::ParseEmojis(std::string_view input) {
    if (emojiModificationDict.empty()) return std::string(input);
    const std::u16string units = ToUtf16(input);
    std::u16string result;
    for (size_t i = 0, length = 0; i < units.size(); i += std::max<size_t>(length, 1)) {
        for (length = std::min(LongestSequence, units.size() - i); length > 0; --length) {
            const auto found = emojiModificationDict.find(units.substr(i, length));
            if (found == emojiModificationDict.end()) continue;
            result += found->second;
            break;
        }
        if (length == 0 && units[i] != PresentationSelector) result += units[i];
    }
    return FromUtf16(result);
}

#pragma once

/// Replaces emoji by the private-use characters that `Text` draws as pictures. The asset build writes the table.
class EmojiUtils {
public:
    static constexpr const char* EmojiUnicodeLibFilePath = "Fonts/EmojiUnicodeLib";

    static void LoadEmojiLib();
    /// Replaces the table. Each line is like "1f1f9-1f1f7:63999": hexadecimal code points, then a decimal character. A
    /// bad line is logged and skipped; an empty one ends the table.
    static void ReadTable(std::string_view table);

    static bool IsEmoji(std::string_view input);
    /// The longest match wins, up to four UTF-16 units. Presentation selectors (U+FE0F) are dropped.
    static std::string ParseEmojis(std::string_view input);
};

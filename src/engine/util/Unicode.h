#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// Strings are UTF-8 everywhere. Each invalid byte counts as one replacement character (U+FFFD).

/// Reads the character at `position`, which must be inside the string, and advances. Returns false if it is invalid.
bool DecodeUtf8(std::string_view text, size_t& position, char32_t& code);
/// Invalid code points (surrogates, or beyond U+10FFFF) are written as the replacement character.
void AppendUtf8(std::string& text, char32_t code);

std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);

/// In UTF-16 units: how databases, the backend and text limits count.
size_t Utf16Length(std::string_view text);
/// At most that many UTF-16 units from the front; a character or emoji that does not fit whole is left out.
std::string_view CutToUtf16Length(std::string_view text, size_t units);
/// At most that many bytes from the front; a character that does not fit whole is left out.
std::string_view CutToBytes(std::string_view text, size_t bytes);

/// Where the emoji begins that the character at `position` belongs to: a family or a flag consists of several
/// characters. Returns `position` for all other characters.
size_t StartOfEmoji(std::string_view text, size_t position);

/// Joins letters with the accents that follow them, where Unicode has the accented letter: few fonts can draw the
/// parts.
std::string Composed(std::string_view text);
/// Independent of the locale: "I" becomes "i" on a Turkish phone too.
std::string ToLower(std::string_view text);
/// Removes Unicode white space from both ends.
std::string_view Trim(std::string_view text);

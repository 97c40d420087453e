#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// Texts are UTF-8 everywhere. Bytes that are no UTF-8 count as one replacement character (U+FFFD) each.

/// Reads the character at `position` and moves behind it. False for a broken one. `position` must lie inside the text.
bool DecodeUtf8(std::string_view text, size_t& position, char32_t& code);
/// What is no character (half a surrogate pair, beyond U+10FFFF) is written as the replacement character.
void AppendUtf8(std::string& text, char32_t code);

std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);

/// In UTF-16 units: how databases, the backend and text limits count.
size_t Utf16Length(std::string_view text);
/// At most that many UTF-16 units from the front; a character that does not fit whole is left out.
std::string_view CutToUtf16Length(std::string_view text, size_t units);
/// At most that many bytes from the front; a character that does not fit whole is left out.
std::string_view CutToBytes(std::string_view text, size_t bytes);

/// The same in every language and country: "I" becomes "i" on a Turkish phone too.
std::string ToLower(std::string_view text);
/// Without the white space of all scripts at both ends.
std::string_view Trim(std::string_view text);

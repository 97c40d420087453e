#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// For one part of an address: everything but letters, digits and -_.~ is escaped, "/" and blanks too.
std::string PercentEncode(std::string_view text);
/// What is no escape stays as it is.
std::string PercentDecode(std::string_view text);

/// With "+", "/" and the "=" at the end.
std::string Base64Encode(std::string_view bytes);
/// None when the text is not whole or holds other characters; blanks and line breaks are passed over.
std::optional<std::string> Base64Decode(std::string_view text);

/// 32 small hexadecimal digits. For keys and checks, never for secrets: it can be forged.
std::string Md5(std::string_view bytes);

/// From the system, good enough for keys.
std::string RandomBytes(size_t count);

using Guid = std::array<uint8_t, 16>;
Guid NewGuid();
/// "0f8fad5b-d9cb-469f-a165-70867728950e"
std::string GuidText(const Guid& guid);
inline std::string NewGuidText() { return GuidText(NewGuid()); }

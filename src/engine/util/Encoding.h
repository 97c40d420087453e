#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Encodes one URL component: everything but letters, digits and -_.~ is escaped, including "/" and spaces.
std::string PercentEncode(std::string_view text);
/// Invalid escapes are left unchanged.
std::string PercentDecode(std::string_view text);

/// Uses the standard alphabet ("+", "/") with "=" padding.
std::string Base64Encode(std::string_view bytes);
/// Returns nullopt if the input is truncated or has invalid characters. Spaces and line breaks are skipped.
std::optional<std::string> Base64Decode(std::string_view text);

/// Returns 32 lowercase hex digits. For keys and checksums only; MD5 is not secure.
std::string Md5(std::string_view bytes);

/// Returns cryptographically secure bytes from the system.
std::string RandomBytes(size_t count);

using Guid = std::array<uint8_t, 16>;
Guid NewGuid();
/// "0f8fad5b-d9cb-469f-a165-70867728950e"
std::string GuidText(const Guid& guid);
inline std::string NewGuidText() { return GuidText(NewGuid()); }

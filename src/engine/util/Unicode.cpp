#include "engine/util/Unicode.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/unorm2.h>

#include <algorithm>
#include <cstdint>

bool DecodeUtf8(std::string_view text, size_t& position, char32_t& code) {
    const uint8_t first = uint8_t(text[position++]);
    if (first < 0x80) {
        code = first;
        return true;
    }
    code = 0xFFFD;
    const int more = first >= 0xC2 && first < 0xE0   ? 1
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xF0 && first < 0xF5 ? 3
                                                     : 0;
    if (more == 0 || position + size_t(more) > text.size()) return false;
    char32_t value = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        const uint8_t next = uint8_t(text[position + size_t(i)]);
        if ((next & 0xC0) != 0x80) return false;
        value = value << 6 | (next & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    if (value < smallest[more] || value > 0x10FFFF || (value >= 0xD800 && value < 0xE000)) return false;
    position += size_t(more);
    code = value;
    return true;
}

void AppendUtf8(std::string& text, char32_t code) {
    if (code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) code = 0xFFFD;
    if (code < 0x80) {
        text += char(code);
    } else if (code < 0x800) {
        text += char(0xC0 | code >> 6);
        text += char(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        text += char(0xE0 | code >> 12);
        text += char(0x80 | (code >> 6 & 0x3F));
        text += char(0x80 | (code & 0x3F));
    } else {
        text += char(0xF0 | code >> 18);
        text += char(0x80 | (code >> 12 & 0x3F));
        text += char(0x80 | (code >> 6 & 0x3F));
        text += char(0x80 | (code & 0x3F));
    }
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    for (size_t i = 0; i < text.size();) {
        char32_t code;
        DecodeUtf8(text, i, code);
        if (code < 0x10000) {
            units += char16_t(code);
        } else {
            units += char16_t(0xD800 + ((code - 0x10000) >> 10));
            units += char16_t(0xDC00 + ((code - 0x10000) & 0x3FF));
        }
    }
    return units;
}

std::string FromUtf16(std::u16string_view units) {
    std::string text;
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t code = units[i];
        const bool isPair =
            code >= 0xD800 && code < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
        if (isPair) code = 0x10000 + ((code - 0xD800) << 10) + (units[++i] - 0xDC00u);
        AppendUtf8(text, code);
    }
    return text;
}

size_t Utf16Length(std::string_view text) {
    size_t units = 0;
    for (size_t i = 0; i < text.size();) {
        char32_t code;
        DecodeUtf8(text, i, code);
        units += code < 0x10000 ? 1 : 2;
    }
    return units;
}

std::string_view CutToUtf16Length(std::string_view text, size_t units) {
    size_t end = 0;
    while (end < text.size()) {
        size_t next = end;
        char32_t code;
        DecodeUtf8(text, next, code);
        const size_t needed = code < 0x10000 ? 1 : 2;
        if (needed > units) break;
        units -= needed;
        end = next;
    }
    return text.substr(0, StartOfEmoji(text, end));
}

std::string_view CutToBytes(std::string_view text, size_t bytes) {
    if (text.size() <= bytes) return text;
    // The character that the cut would split begins at most three bytes earlier.
    for (size_t start = bytes; start > 0 && start + 3 >= bytes; --start) {
        if ((text[start] & 0xC0) == 0x80) continue;
        size_t end = start;
        char32_t code;
        return text.substr(0, DecodeUtf8(text, end, code) ? start : bytes);
    }
    return text.substr(0, bytes);
}

size_t StartOfEmoji(std::string_view text, size_t position) {
    if (position >= text.size() || uint8_t(text[position]) < 0x80) return position;
    UErrorCode error = U_ZERO_ERROR;
    const icu::LocalUTextPointer source(utext_openUTF8(nullptr, text.data(), int64_t(text.size()), &error));
    const icu::LocalUBreakIteratorPointer clusters(ubrk_open(UBRK_CHARACTER, "", nullptr, 0, &error));
    ubrk_setUText(clusters.getAlias(), source.getAlias(), &error);
    if (U_FAILURE(error)) return position;
    const auto end = size_t(ubrk_following(clusters.getAlias(), int32_t(position)));
    const auto start = size_t(ubrk_previous(clusters.getAlias()));

    constexpr std::string_view keycap = "\u20E3";  // follows a digit
    size_t next = start;
    char32_t first;
    DecodeUtf8(text, next, first);
    const bool isEmoji = u_hasBinaryProperty(UChar32(first), UCHAR_EXTENDED_PICTOGRAPHIC) ||
                         u_hasBinaryProperty(UChar32(first), UCHAR_REGIONAL_INDICATOR) ||
                         u_charType(UChar32(first)) == U_PRIVATE_USE_CHAR ||  // texts draw these as emoji
                         text.substr(0, end).ends_with(keycap);
    return isEmoji ? start : position;
}

std::string Composed(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    std::u16string composed(units.size() * 3, 0);  // composing at most triples the length
    UErrorCode error = U_ZERO_ERROR;
    const UNormalizer2* const composer = unorm2_getNFCInstance(&error);
    const int32_t length = unorm2_normalize(composer, units.data(), int32_t(units.size()), composed.data(),
                                            int32_t(composed.size()), &error);
    if (U_FAILURE(error)) return FromUtf16(units);
    composed.resize(size_t(length));
    return FromUtf16(composed);
}

std::string ToLower(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        char32_t code;
        DecodeUtf8(text, i, code);
        AppendUtf8(result, char32_t(u_tolower(UChar32(code))));
    }
    return result;
}

static bool IsWhiteSpace(char32_t c) {
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
           c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

std::string_view Trim(std::string_view text) {
    size_t begin = text.size(), end = 0;  // the range without the surrounding white space
    for (size_t i = 0; i < text.size();) {
        const size_t start = i;
        char32_t code;
        DecodeUtf8(text, i, code);
        if (IsWhiteSpace(code)) continue;
        begin = std::min(begin, start);
        end = i;
    }
    return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

/*
 * Converts bytes to and from text forms (percent escapes, Base64, hex) and makes MD5 digests,
 * random bytes and GUIDs. Strings serve as byte containers here and may hold zeros.
 */
#include "engine/util/Encoding.h"

#include <openssl/evp.h>
#include <sodium.h>

static constexpr char SmallDigits[] = "0123456789abcdef", LargeDigits[] = "0123456789ABCDEF";

static int HexValue(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    // Turns capital letters into small ones. -1 means no hex digit.
    c |= 0x20;
    return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

static void AppendHex(std::string& text, uint8_t byte) {
    text += SmallDigits[byte >> 4];
    text += SmallDigits[byte & 15];
}

std::string PercentEncode(std::string_view text) {
    std::string result;
    for (const char c : text) {
        if ((c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
            std::string_view("-_.~").find(c) != std::string_view::npos) {
            result += c;
        } else {
            // Without the cast, a negative `char` would give a negative index. The byte 0xC3
            // becomes "%C3".
            result += {'%', LargeDigits[uint8_t(c) >> 4], LargeDigits[c & 15]};
        }
    }
    return result;
}

std::string PercentDecode(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        // A percent sign without two hex digits behind it stays as it is, so "100%" survives. A
        // plus sign is not turned into a space.
        const bool isEscape =
            text[i] == '%' && i + 2 < text.size() && HexValue(text[i + 1]) >= 0 && HexValue(text[i + 2]) >= 0;
        result += isEscape ? char(HexValue(text[i + 1]) << 4 | HexValue(text[i + 2])) : text[i];
        if (isEscape) i += 2;
    }
    return result;
}

std::string Base64Encode(std::string_view bytes) {
    // This length includes the terminating zero that libsodium writes.
    std::string text(sodium_base64_ENCODED_LEN(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size(),
                      sodium_base64_VARIANT_ORIGINAL);
    text.pop_back();  // the terminator
    return text;
}

std::optional<std::string> Base64Decode(std::string_view text) {
    // An upper limit: 8 characters get 9 bytes of room and decode to at most 6.
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    size_t length = 0;
    // Skips white space. Without a pointer for the end, any other character left over makes the
    // call fail.
    if (sodium_base642bin(reinterpret_cast<uint8_t*>(bytes.data()), bytes.size(), text.data(), text.size(), " \t\r\n",
                          &length, nullptr, sodium_base64_VARIANT_ORIGINAL) != 0)
        return {};
    bytes.resize(length);
    return bytes;
}

std::string Md5(std::string_view bytes) {
    uint8_t digest[16] = {};
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_md5(), nullptr);
    std::string text;
    for (const uint8_t byte : digest) AppendHex(text, byte);
    return text;
}

std::string RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    randombytes_buf(bytes.data(), count);
    return bytes;
}

Guid NewGuid() {
    Guid guid;
    randombytes_buf(guid.data(), guid.size());
    guid[6] = (guid[6] & 0x0F) | 0x40;  // version 4 (random)
    // Sets the top two bits to 10, the standard variant, so this byte's first digit is 8, 9, a or
    // b.
    guid[8] = (guid[8] & 0x3F) | 0x80;
    return guid;
}

std::string GuidText(const Guid& guid) {
    std::string text;
    for (size_t i = 0; i < guid.size(); ++i) {
        // Gives groups of 8, 4, 4, 4 and 12 digits.
        if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
        AppendHex(text, guid[i]);
    }
    return text;
}

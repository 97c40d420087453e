/*
 * Encodes a new GUID in Base64 and swaps "+" and "/" for characters that need no escaping in URLs.
 */
#include "app/text/GuidUtil.h"

#include <algorithm>

#include "engine/util/Encoding.h"

std::string GuidUtil::NewShortGuid() {
    const Guid guid = NewGuid();
    std::string text =
        Base64Encode({reinterpret_cast<const char*>(guid.data()), guid.size()}).substr(0, 22);  // without the "=="
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text;
}

#include "server/core/PlainHttp.h"

#include <charconv>

namespace StandIn {

std::string PlainRequest::Parameter(const std::string& name) const {
    const size_t found = std::min(target.find("?" + name + "="), target.find("&" + name + "="));
    if (found == target.npos) return "";
    const size_t start = found + name.size() + 2;
    const std::string text = target.substr(start, target.find('&', start) - start);

    std::string value;
    for (size_t at = 0; at < text.size(); ++at) {
        unsigned char byte = text[at];
        if (byte == '%' && at + 2 < text.size()) {
            std::from_chars(text.data() + at + 1, text.data() + at + 3, byte, 16);
            at += 2;
        }
        value += char(byte);
    }
    return value;
}

}  // namespace StandIn

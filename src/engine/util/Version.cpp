#include "engine/util/Version.h"

#include <charconv>

std::string Version::ToText() const {
    std::string text = std::to_string(major) + "." + std::to_string(minor);
    for (const int part : {build, revision})
        if (part >= 0) text += "." + std::to_string(part);
    return text;
}

bool Version::Parse(std::string_view text, Version& version) {
    int parts[4] = {-1, -1, -1, -1}, count = 0;
    const char *at = text.data(), *const end = at + text.size();
    while (count < 4) {
        if (at == end || *at < '0' || *at > '9') return false;
        const auto [next, error] = std::from_chars(at, end, parts[count++]);
        if (error != std::errc()) return false;
        at = next;
        if (at == end) break;
        if (*at++ != '.') return false;
    }
    if (count < 2 || at != end || (count == 4 && text.back() == '.')) return false;
    version = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

#pragma once

#include <optional>
#include <string>

/// The parts of an http or https address.
struct Url {
    bool isSecure = false;
    std::string host;  // an IPv6 address without its brackets
    std::string port;
    std::string path;   // starts with "/"
    std::string query;  // without the "?"

    /// Returns nullopt for any other scheme and for malformed addresses.
    static std::optional<Url> Parse(const std::string& address);

    bool IsLoopback() const;
    /// Whether it may be used at all: only traffic that stays on this machine may be unencrypted.
    bool IsAllowed() const { return isSecure || IsLoopback(); }
};

/*
 * Splits an address into its parts with libcurl and tells whether the host is this machine, which
 * decides if it may be used unencrypted.
 */
#include "engine/network/Url.h"

#include <arpa/inet.h>
#include <curl/curl.h>

std::optional<Url> Url::Parse(const std::string& address) {
    // libcurl's own parser, so that the host checked here is the host that it connects to.
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parsed(curl_url(), curl_url_cleanup);
    if (curl_url_set(parsed.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK) return std::nullopt;
    const auto get = [&](CURLUPart part) {
        char* text = nullptr;
        // The flag fills in the scheme's port where the address names none, such as 443 for https.
        curl_url_get(parsed.get(), part, &text, CURLU_DEFAULT_PORT);
        std::string result = text ? text : "";
        curl_free(text);
        return result;
    };
    const std::string scheme = get(CURLUPART_SCHEME);
    if (scheme != "http" && scheme != "https") return std::nullopt;
    Url url{.isSecure = scheme == "https",
            .host = get(CURLUPART_HOST),
            .port = get(CURLUPART_PORT),
            .path = get(CURLUPART_PATH),
            .query = get(CURLUPART_QUERY)};
    // [::1] becomes ::1, the form that IsLoopback compares with.
    if (url.host.starts_with('[')) url.host = url.host.substr(1, url.host.size() - 2);
    return url;
}

bool Url::IsLoopback() const {
    in_addr address{};
    if (inet_pton(AF_INET, host.c_str(), &address) == 1) return ntohl(address.s_addr) >> 24 == 127;
    return host == "localhost" || host == "::1";
}

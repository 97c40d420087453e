#pragma once

#include "app/scopes/ServiceScope.h"

/// Plain GET requests below the backend's "app/api/".
class WebRequestService final : public ApplicationScoped<WebRequestService> {
public:
    using OnComplete = std::function<void(const std::string& body, int statusCode)>;
    /// Written into the query in this order, percent-encoded.
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    /// `onComplete` is called only for a successful response; failures are logged.
    void HttpGet(std::string relativeUrl, OnComplete onComplete, const Parameters& parameters, float timeoutInSeconds);
};

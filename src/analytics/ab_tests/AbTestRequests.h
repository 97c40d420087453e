#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/collections/DictionaryExtensions.h"
#include "app/log/LogTag.h"

struct HttpResponse;

/// The GET requests of the A/B tests. Callbacks run on the main thread, and only if the same player is still signed in.
class AbTestRequests {
public:
    using OnFinished = std::function<void(const HttpResponse&)>;
    using Parameters = std::vector<std::pair<std::string, DictionaryExtensions::Value>>;

    /// Calls a JSON-RPC method of the A/B service, with the key as the first parameter. `method` may be followed by
    /// further members of the query. Sends nothing if the service has no address.
    static void Call(const std::string& method, Parameters parameters, OnFinished onFinished);
    static void Download(const std::string& address, OnFinished onFinished);

    /// Logs why a request failed, as a warning that starts with `failure`. Returns true if it succeeded.
    static bool CheckSuccess(const HttpResponse& response, const std::string& failure, LogTag tag = LogTag::AbTest);
};

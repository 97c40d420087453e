#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Describe.h"

struct HttpRequest {
    enum class Method { Get, Post, Head };

    Method method = Method::Get;
    std::string address;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    float connectTimeout = 10;  // seconds
    float timeout = 60;         // seconds, for the whole request
    /// A longer body fails the request.
    size_t maxResponseBytes = 16 << 20;
    /// Permits plain HTTP beyond loopback, for requests that carry nothing and whose answer is not read.
    bool allowUnencrypted = false;
};

struct HttpResponse {
    NAMED_MEMBER_ENUM(State, Finished, Error, Aborted, ConnectionTimedOut, TimedOut);

    State state = State::Finished;
    int status = 0;
    std::string body;
    std::string error;

    static HttpResponse Failure(std::string error, State state = State::Error) {
        return {.state = state, .error = std::move(error)};
    }
    bool IsSuccess() const { return state == State::Finished && status / 100 == 2; }
};

class Http {
public:
    using Completion = std::function<void(HttpResponse)>;

    /// Calls `onComplete` exactly once, in a later inbox phase, even if the request fails at once. Redirects are not
    /// followed, and HEAD requests use a fresh connection.
    static void Send(HttpRequest request, Completion onComplete);

    /// Replaces the network until the engine ends. The stand-in may call `reply` at once, later, or never; in the last
    /// case the request times out on the engine's clock.
    using StandIn = std::function<void(const HttpRequest& request, Completion reply)>;
    static void SetStandIn(StandIn standIn);
};

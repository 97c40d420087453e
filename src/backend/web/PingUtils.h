#pragma once

#include <functional>

class Json;

/// The connectivity probe: times three requests to a public site and three to the backend, one after another.
class PingUtils {
public:
    static constexpr int PingInterval = 60;  // seconds for which a report is reused

    /// Calls back with the six durations in milliseconds: at once if a fresh report exists, else when the series ends.
    static void RequestPing(std::function<void(const Json& report)> onComplete);
};

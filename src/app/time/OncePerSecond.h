#pragma once

#include "engine/core/Time.h"

/// Throttles log lines about something that lasts many frames.
class OncePerSecond {
public:
    bool IsDue() {
        const int64_t second = Time::Utc() / 1000;
        return std::exchange(_lastSecond, second) != second;
    }

private:
    int64_t _lastSecond = 0;
};

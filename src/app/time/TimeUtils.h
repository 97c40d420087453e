#pragma once

#include <cstdint>
#include <string>

#include "engine/util/DateTime.h"

/// Converts between dates and Unix seconds, and formats durations. Seconds are rounded, halves to even.
class TimeUtils {
public:
    static int64_t CurrentUnixTimeInSeconds();
    static int64_t CurrentUnixTimeInMilliseconds();
    /// A local date gives local wall-clock seconds.
    static int64_t ToUnixTimeInSeconds(const DateTime& date);
    static int32_t ToUnixTimeInSecondsAsInteger(const DateTime& date) { return int32_t(ToUnixTimeInSeconds(date)); }
    static DateTime FromUnixTimeInSeconds(int64_t seconds) { return DateTime::FromMilliseconds(seconds * 1000); }
    static DateTime GetMidnightTime(const DateTime& date) { return {date.year, date.month, date.day}; }

    static std::string ToMinutes(int64_t seconds);            // 75:09
    static std::string ToHours(int64_t seconds);              // 01:15:09
    static std::string ToHoursForLifePanel(int64_t seconds);  // with small colons
    static std::string ToShortTimeFormat(int64_t seconds);    // its two greatest units: 1d 3h, 15m
};

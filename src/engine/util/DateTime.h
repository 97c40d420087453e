#pragma once

#include <cstdint>

/// A date and time without a time zone: UTC if made from `Time::Utc()`, local if made from `Time::ToLocal(...)`.
struct DateTime {
    int year = 1970, month = 1, day = 1;  // month and day count from 1
    int hour = 0, minute = 0, second = 0, millisecond = 0;

    static DateTime FromMilliseconds(int64_t since1970);
    int64_t ToMilliseconds() const;
    /// 0 is Sunday.
    int DayOfWeek() const;
    bool operator==(const DateTime&) const = default;
};

/// A duration, which may be negative.
struct TimeSpan {
    int64_t milliseconds = 0;
    static constexpr TimeSpan FromSeconds(int64_t seconds) { return {seconds * 1000}; }
};

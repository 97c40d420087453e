/*
 * Switches the process's time zone through TZ and checks the standard offset and the local time in
 * winter and summer, then restores the variable.
 */
#include "engine/core/Time.h"

#include <cstdlib>

TEST(Time, KnowsTheZoneWithAndWithoutDaylightSaving) {
    constexpr int64_t january = 1'705'320'000'000, july = 1'721'044'800'000;  // 2024, noon UTC
    struct Case {
        const char* zone;
        int standard, inJanuary, inJuly;
    };
    // POSIX zone texts count westwards, so CET-1 is 60 minutes ahead of UTC and NST3:30 is 210
    // behind.
    const Case cases[] = {
        {"UTC0", 0, 0, 0},
        {"CET-1CEST,M3.5.0,M10.5.0/3", 60, 60, 120},
        {"AEST-10AEDT,M10.1.0,M4.1.0/3", 600, 660, 600},  // summer in January
        {"NST3:30NDT,M3.2.0,M11.1.0", -210, -210, -150},
    };
    const char* old = std::getenv("TZ");
    // Copied because setenv may invalidate the pointer from getenv; afterwards old just tells
    // whether TZ was set at all.
    const std::string kept = old ? old : "";
    for (auto& [zone, standard, inJanuary, inJuly] : cases) {
        SCOPED_TRACE(zone);
        setenv("TZ", zone, 1);
        EXPECT_EQ(Time::ZoneOffsetMinutes(), standard);
        EXPECT_EQ(Time::ToLocal(january) - january, inJanuary * 60000);
        EXPECT_EQ(Time::ToLocal(july) - july, inJuly * 60000);
    }
    if (old)
        setenv("TZ", kept.c_str(), 1);
    else
        unsetenv("TZ");
}

/*
 * Converts clock readings to Unix seconds and formats durations for display.
 */
#include "app/time/TimeUtils.h"

#include "engine/util/Format.h"
#include "engine/util/Numbers.h"

// Rounds to the nearest second instead of cutting off: 1499 gives 1, 1501 gives 2, and 2500 gives
// 2.
static int64_t ToSeconds(int64_t milliseconds) {
    return int64_t(std::nearbyint(double(milliseconds) / 1000));
}  // halves round to even

int64_t TimeUtils::CurrentUnixTimeInSeconds() { return ToSeconds(Time::ReadUtc()); }
int64_t TimeUtils::CurrentUnixTimeInMilliseconds() { return Time::ReadUtc(); }
int64_t TimeUtils::ToUnixTimeInSeconds(const DateTime& date) { return ToSeconds(date.ToMilliseconds()); }

// Minutes don't wrap at an hour: 3725 gives "62:05".
std::string TimeUtils::ToMinutes(int64_t seconds) { return Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60); }
// Hours don't wrap at a day: 90000 gives "25:00:00".
std::string TimeUtils::ToHours(int64_t seconds) {
    return Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
std::string TimeUtils::ToHoursForLifePanel(int64_t seconds) {
    return Format("{0:D2}<size=4.5>:</size>{1:D2}<size=4.5>:</size>{2:D2}", seconds / 3600, seconds / 60 % 60,
                  seconds % 60);
}

std::string TimeUtils::ToShortTimeFormat(int64_t seconds) {
    const struct {
        int64_t count;
        const char* unit;
    } parts[] = {{seconds / 86400, "d"}, {seconds / 3600 % 24, "h"}, {seconds / 60 % 60, "m"}, {seconds % 60, "s"}};
    // Finds the largest unit that isn't zero. The search stops at the seconds, so 0 gives "0s".
    int first = 0;
    while (first < 3 && parts[first].count < 1) ++first;
    std::string text = std::to_string(parts[first].count) + parts[first].unit;
    // Adds just the next smaller unit, and only if it isn't zero: 90061 gives "1d 1h", but 86460
    // gives "1d" without its minute.
    if (first < 3 && parts[first + 1].count > 0)
        text += " " + std::to_string(parts[first + 1].count) + parts[first + 1].unit;
    return text;
}

/*
 * Converts between calendar fields and milliseconds since 1970 by counting days, without regard to
 * time zones.
 */
#include "engine/util/DateTime.h"

#include <chrono>

using namespace std::chrono;

// The month must be from 1 to 12; only the day may run over.
static sys_days DayOf(const DateTime& date) {
    return sys_days(year(date.year) / month(unsigned(date.month)) / 1) +
           days(date.day - 1);  // the 32nd of May is the first of June
}

DateTime DateTime::FromMilliseconds(int64_t since1970) {
    const sys_time<milliseconds> moment{milliseconds(since1970)};
    // Rounds towards the past, so -1 gives the last millisecond of 31 December 1969 and not a
    // negative time.
    const sys_days day = floor<days>(moment);
    const year_month_day date(day);
    const hh_mm_ss time(moment - day);
    return {int(date.year()),
            int(unsigned(date.month())),
            int(unsigned(date.day())),
            int(time.hours().count()),
            int(time.minutes().count()),
            int(time.seconds().count()),
            int(time.subseconds().count())};
}

int64_t DateTime::ToMilliseconds() const {
    // `60LL` makes the sum 64 bits wide.
    return milliseconds(DayOf(*this).time_since_epoch()).count() + ((hour * 60LL + minute) * 60 + second) * 1000 +
           millisecond;
}

int DateTime::DayOfWeek() const { return int(weekday(DayOf(*this)).c_encoding()); }

#include "engine/core/Time.h"

#include <ctime>

namespace {

// Counts from program start, not from the first reading.
const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();

int64_t SystemUtc() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

/// Returns the local time's offset from UTC in seconds.
int64_t OffsetAt(time_t seconds) {
    tzset();  // the time zone may have changed
    tm local{};
    return localtime_r(&seconds, &local) ? local.tm_gmtoff : 0;
}

}  // namespace

double Time::Real() {
    return _manual ? _manualReal : std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

int64_t Time::ReadUtc() { return _manual ? _manualUtc : SystemUtc(); }

int Time::ZoneOffsetMinutes() {
    if (_manual) return _manualZone;
    // Daylight saving adds to the standard offset, north in July and south in January.
    const time_t now = time_t(SystemUtc() / 1000);
    tm date{};
    gmtime_r(&now, &date);
    tm january{}, july{};
    january.tm_year = july.tm_year = date.tm_year;
    january.tm_mday = july.tm_mday = 1;
    july.tm_mon = 6;
    return int(std::min(OffsetAt(timegm(&january)), OffsetAt(timegm(&july))) / 60);
}

int64_t Time::ToLocal(int64_t utcMilliseconds) {
    if (_manual) return utcMilliseconds + _manualZone * 60000LL;
    const int64_t seconds = utcMilliseconds / 1000 - (utcMilliseconds % 1000 < 0);
    return utcMilliseconds + OffsetAt(time_t(seconds)) * 1000;
}

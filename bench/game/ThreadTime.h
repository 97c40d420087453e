#pragma once

#include <ctime>

/// The CPU time of the calling thread, which other load on the machine hardly changes.
inline double ThreadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

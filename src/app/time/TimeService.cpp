/*
 * Samples the clock every frame, and when the second changes, refreshes the local time, corrects
 * the next midnight if needed and raises the event. The event comes last so that its listeners
 * read values that are all up to date.
 */
#include "app/time/TimeService.h"

#include "app/time/TimeUtils.h"

REGISTER_COMPONENT(TimeService);

static constexpr int64_t OneDay = 24 * 3600;

static DateTime LocalNow() { return DateTime::FromMilliseconds(Time::ToLocal(Time::Utc())); }

void TimeService::Initialize() {
    Sample();
    _currentLocalTimeInSeconds = TimeUtils::ToUnixTimeInSeconds(LocalNow());
    SetNextLocalMidnight();
}

void TimeService::Sample() {
    _currentDateTime = DateTime::FromMilliseconds(Time::Utc());
    _currentTimeInSeconds = TimeUtils::ToUnixTimeInSeconds(_currentDateTime);
}

void TimeService::SetNextLocalMidnight() {
    _nextLocalMidnightTimeInSeconds = TimeUtils::ToUnixTimeInSeconds(TimeUtils::GetMidnightTime(LocalNow())) + OneDay;
}

void TimeService::Update() {
    Sample();
    if (_currentTimeInSeconds == _nextTimeInSeconds) return;
    _nextTimeInSeconds = _currentTimeInSeconds;
    _currentLocalTimeInSeconds = TimeUtils::ToUnixTimeInSeconds(LocalNow());
    // With 0 left the old midnight stays, so listeners can see the 0; it moves on once this is
    // negative.
    const int64_t left = LeftLocalTimeUntilNextMidnightInSeconds();
    if (left < 0 || left > OneDay) SetNextLocalMidnight();  // local time also jumps back, as on a flight west
    OnSecondPass.Raise();
}

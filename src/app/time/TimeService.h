#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/util/DateTime.h"

/// The one clock of the game's logic, sampled every frame. Exists from an early step of the start-up until quit.
class TimeService final : public Component, public ApplicationScoped<TimeService> {
public:
    static void Describe(Description<TimeService>&) {}

    /// Reads the clocks at once, at the start and when the game returns from the background.
    void Initialize();

    const DateTime& CurrentDateTime() const { return _currentDateTime; }  // UTC
    int64_t CurrentTimeInSeconds() const { return _currentTimeInSeconds; }
    /// Local wall-clock time. Compare it only with other local values.
    int64_t CurrentLocalTimeInSeconds() const { return _currentLocalTimeInSeconds; }
    int64_t NextLocalMidnightTimeInSeconds() const { return _nextLocalMidnightTimeInSeconds; }
    int64_t LeftLocalTimeUntilNextMidnightInSeconds() const {
        return _nextLocalMidnightTimeInSeconds - _currentLocalTimeInSeconds;
    }

    /// Raised whenever the second changes, even backwards, but at most once per frame.
    Event<> OnSecondPass;

    void OnCreate() override { RegisterSelf(); }
    void Update() override;

private:
    void Sample();
    void SetNextLocalMidnight();

    DateTime _currentDateTime;
    int64_t _currentTimeInSeconds = 0;
    int64_t _currentLocalTimeInSeconds = 0;
    int64_t _nextLocalMidnightTimeInSeconds = 0;
    int64_t _nextTimeInSeconds = 0;  // the second that was last announced
};

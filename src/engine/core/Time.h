#pragma once

#include <chrono>
#include <cstdint>

/// The clocks. All but `Real`, `ReadUtc` and `Stopwatch` are sampled once a frame.
class Time {
public:
    /// Game time: counts at most 0.1 s a frame and can be scaled; frames run on at scale 0.
    static float Delta() { return _delta; }
    static double Game() { return _game; }
    static float Scale() { return _scale; }
    static void SetScale(float scale) { _scale = scale; }

    /// Unscaled seconds since start; never stops. For deadlines.
    static double Real();
    static float RealDelta() { return _realDelta; }

    /// Milliseconds since 1970; may jump both ways. Also sampled when the game is paused or returns.
    static int64_t Utc() { return _utc; }
    static int64_t ReadUtc();

    static int64_t Frame() { return _frame; }

    /// The zone's standard offset from UTC, in minutes, without daylight saving.
    static int ZoneOffsetMinutes();
    /// Converts UTC milliseconds to local wall-clock milliseconds.
    static int64_t ToLocal(int64_t utcMilliseconds);

private:
    friend class World;
    friend class TestEngine;
    friend class Application;
    static inline float _delta = 0, _realDelta = 0, _scale = 1;
    static inline double _game = 0;
    static inline int64_t _utc = 0, _frame = 0;
    // Tests drive the clocks themselves.
    static inline bool _manual = false;
    static inline double _manualReal = 0;
    static inline int64_t _manualUtc = 0;
    static inline int _manualZone = 0;
};

/// Measures real time precisely.
class Stopwatch {
public:
    double Seconds() const { return std::chrono::duration<double>(Clock::now() - _start).count(); }
    double Milliseconds() const { return Seconds() * 1000; }
    void Restart() { _start = Clock::now(); }

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point _start = Clock::now();
};

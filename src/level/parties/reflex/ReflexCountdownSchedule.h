#pragma once

#include <string>
#include <vector>

namespace Data::Level {
class LevelData;
}

/// The countdown lengths of a reflex level. Each entry serves its number of successes, and the last one serves forever.
/// A failure goes back one entry.
class ReflexCountdownSchedule {
public:
    ReflexCountdownSchedule() = default;
    /// A malformed entry is logged and lasts 0 seconds, which never runs out.
    explicit ReflexCountdownSchedule(const Data::Level::LevelData& level);

    /// For analytics: "3.5-2,2-4".
    std::string CountdownData;

    float Seconds() const { return _entries.empty() ? 0 : _entries[_countdownIndex].seconds; }
    void IncreaseCountdownIndex();
    void DecreaseCountdownIndex();

private:
    struct Entry {
        float seconds = 0;
        int repeats = 0;
    };

    std::vector<Entry> _entries;
    size_t _countdownIndex = 0;
    int _countdownRepeatCount = 0;
};

/*
 * Turns the countdown texts of a level into entries and walks through them as the player succeeds
 * or fails. The constructor fills the list, and the two index methods then move the index and the
 * success counter that belongs to the current entry.
 */
#include "level/parties/reflex/ReflexCountdownSchedule.h"

#include <charconv>

#include "app/log/LogManager.h"
#include "engine/util/Format.h"
#include "protocol/level/LevelData.pb.h"

// The number must take up the whole text: "2" passes, while "2x" and an empty text fail.
template <class Number> static bool Parse(std::string_view text, Number& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

ReflexCountdownSchedule::ReflexCountdownSchedule(const Data::Level::LevelData& level) {
    for (const std::string_view text : level.reflexcountdowns()) {
        const size_t dash = text.find('-');
        Entry entry;
        if (dash != text.npos && Parse(text.substr(0, dash), entry.seconds) &&
            Parse(text.substr(dash + 1), entry.repeats)) {
            CountdownData += Format("{0}{1}-{2}", CountdownData.empty() ? "" : ",", entry.seconds, entry.repeats);
        } else {
            // The seconds may have been parsed before the repeats failed, so both are reset. The
            // entry keeps its place in the list but is left out of CountdownData.
            entry = {};
            LogManager::LogError(LogTag::Reflex, "Reflex party level data with version " + level.version() +
                                                     " has corrupted countdown data!");
        }
        _entries.push_back(entry);
    }
}

void ReflexCountdownSchedule::IncreaseCountdownIndex() {
    // With "3.5-2,2-4" the first success only counts to 1, and the second reaches 2 and moves on
    // to the 2-second entry.
    if (_entries.empty() || ++_countdownRepeatCount < _entries[_countdownIndex].repeats) return;
    _countdownIndex = std::min(_countdownIndex + 1, _entries.size() - 1);
    _countdownRepeatCount = 0;
}

void ReflexCountdownSchedule::DecreaseCountdownIndex() {
    // The index is unsigned, so going below 0 would wrap to a huge number. At the first entry a
    // failure just restarts its repeats.
    if (_countdownIndex > 0) --_countdownIndex;
    _countdownRepeatCount = 0;
}

#pragma once

#include <array>
#include <cstdint>

namespace Data::Level {
class LevelData;
}

/// Games of a rescue level by the simple player, who taps once a second and does not wait for the board to rest.
struct RescueTrial {
    static constexpr int MaxSeconds = 180;

    /// The level's own duration is ignored: every game may last `MaxSeconds`.
    static RescueTrial Play(const Data::Level::LevelData& level, int games, uint32_t seed);

    double WinRate(int seconds) const;
    /// The duration that suits the rescue level offered at `mainLevel`.
    int TunedSeconds(int mainLevel) const;

    int games = 0;
    int stuck = 0;                               // games that ran out of possible moves
    std::array<int, MaxSeconds + 1> wonAfter{};  // by seconds, rounded up
};

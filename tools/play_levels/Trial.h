#pragma once

#include <array>
#include <cstdint>

namespace Data::Level {
class LevelData;
}

/// The outcome of a series of games that the simple player played at one level, without boosters.
struct Trial {
    /// Games end here at the latest.
    static constexpr int MaxMoves = 60;

    int games = 0;
    /// Games by the number of moves after which they were won.
    std::array<int, MaxMoves + 1> wonAfter = {};
    /// Games that ended without a possible move, whose board never came to rest or was found in disorder, and that
    /// needed a shuffle.
    int stuck = 0, hung = 0, shuffled = 0;

    /// The same arguments give the same games. `SimplePlayer.h` tells what experience does.
    static Trial Play(const Data::Level::LevelData& level, int moves, int games, uint32_t seed, float experience = 1);

    void Add(const Trial& other);
    /// The share of games won within so many moves.
    double WinRate(int moves = MaxMoves) const;
    /// The fewest moves within which this share of the games was won; `MaxMoves` when fewer were won at all.
    int MovesToWin(double share) const;
    /// The average over the games that were won.
    double MovesUsed() const;
};

#pragma once

#include <random>
#include <string>

class Cell;
class HeadlessLevel;

/// Taps at random places and times, uses boosters, buys moves and retries in mid-move. Audits the board whenever it
/// rests, and the order of what falls in every frame.
class RandomPlayer {
public:
    RandomPlayer(HeadlessLevel& level, uint32_t seed) : _level(level), _chance(seed) {}

    /// The seed decides everything: a real or a random level, even or uneven frames.
    static std::string PlayAnything(uint32_t seed, int moves);

    /// Frames of 8 to 100 ms instead of equal ones.
    bool HasUnevenFrames = false;
    /// Plays that many moves. Returns the first faults found, or an empty string.
    std::string Play(int moves);
    /// Starts over, makes a few moves and leaves the level without waiting for them. Returns faults as `Play` does.
    std::string QuitInMidMove();

private:
    int Choose(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_chance); }
    Cell& AnyCell();
    /// Returns a cell with a valid move, if a few random tries find one.
    Cell& AnyMove();
    void UseBooster();
    void Frames(int count);
    std::string Rest();

    HeadlessLevel& _level;
    std::string _overtaking;  // the first one seen
    std::mt19937 _chance;
};

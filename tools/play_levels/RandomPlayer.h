#pragma once

#include <random>
#include <string>

class Cell;
class HeadlessLevel;

/// Taps wherever and whenever it likes, swings boosters, buys moves and starts over in the middle of everything. Looks
/// the board over whenever it rests.
class RandomPlayer {
public:
    RandomPlayer(HeadlessLevel& level, uint32_t seed) : _level(level), _chance(seed) {}

    /// The seed decides about everything: a level of the game or a random one, equal or uneven frames.
    static std::string PlayAnything(uint32_t seed, int moves);

    /// Frames of 8 to 100 ms instead of equal ones.
    bool HasUnevenFrames = false;
    /// Until so many moves are made. The first faults found, in words; empty when all was well.
    std::string Play(int moves);

private:
    int Choose(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_chance); }
    Cell& AnyCell();
    /// One that does something, if a few looks find it.
    Cell& AnyMove();
    void UseBooster();
    void Frames(int count);
    std::string Rest();

    HeadlessLevel& _level;
    std::mt19937 _chance;
};

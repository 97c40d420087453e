#pragma once

/// How hard each main level is meant to be, as the share of games that the simple player wins without boosters. The
/// player has as much experience as people have who reach the level.
namespace Difficulty {

/// As level files store it.
enum Mark { Normal, Hard, SuperHard };

inline constexpr int LeastMoves = 15;
/// Early levels are short.
int MostMoves(int levelNo);
/// The share of games that may end because no move is left on the board.
inline constexpr double MostStuck = 0.01;

struct Band {
    double least = 0, most = 1;
    /// What tuning aims at.
    double target = 0;

    bool Holds(double winRate) const { return winRate >= least - 1e-9 && winRate <= most + 1e-9; }
};

/// From 0, a beginner, to 1. People have learnt everything by level 100.
float ExperienceAt(int levelNo);
/// From level 20 on, every twenty levels have two hard ones and a super hard one.
Mark PlannedMark(int levelNo);
/// Normal levels come in waves: easy after a hard one, then harder up to the next. They begin low and reach their full
/// height at level 100. The first ten levels and those that introduce an item are easier than any other.
Band BandOf(int levelNo, int mark);

}  // namespace Difficulty

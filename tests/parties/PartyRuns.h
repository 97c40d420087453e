#pragma once

#include "app/levels/MatchType.h"
#include "app/util/Direction.h"

class TestEngine;

/// Steps of a reflex level or a labyrinth, for tests on the whole game.
namespace PartyRuns {

void TapCell(TestEngine& engine, GridPoint cell);

/// Waits for the "3, 2, 1" to end.
void WaitForCountdown(TestEngine& engine);
/// Matches the target colour that many times, or until the level is won.
void CatchColors(TestEngine& engine, int count);

/// Makes up to that many moves of the simple player, and returns their number. Stops when the tunnel is through.
int Dig(TestEngine& engine, int moves = 99);
/// Returns when the board of that stage, counted from 0, takes taps.
void WaitForStage(TestEngine& engine, int stage);
/// Sets the moves that are left for the whole run.
void LeaveRunMoves(int count);

}  // namespace PartyRuns

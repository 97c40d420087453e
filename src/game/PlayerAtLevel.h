#pragma once

/// Turns the signed-in player, who must be new, into one who has just reached `level`: one unspent star for each level
/// won, and the tutorials of earlier levels seen. Used by `--as-level`, `--level` and tests; see
/// `StudioGame::PlayerLevel`. Only writes to the user database, so it may run before the other services exist.
void MakePlayerAtLevel(int level);

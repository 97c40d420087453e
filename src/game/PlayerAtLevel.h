#pragma once

/// Turns the signed-in player, who must be new, into one who has just reached `level`: every star but the last one
/// spent on tasks as far as it goes, and the tutorials of earlier levels seen. Used by `--as-level`, `--level` and
/// tests; see `StudioGame::PlayerLevel`. Only writes to the user database, so it may run before the other services
/// exist.
void MakePlayerAtLevel(int level);

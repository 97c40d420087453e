#pragma once

// Uses no test framework, since the benchmarks share it.
namespace LevelTutorials {

/// Returns where the tutorial inside a level invites a tap now, if it does.
std::optional<Vec2> FindInvitation();

}  // namespace LevelTutorials

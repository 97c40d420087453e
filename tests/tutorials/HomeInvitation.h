#pragma once

// Uses no test framework, since the benchmarks share it.
namespace HomeTutorials {

/// Returns where the tutorial of the home scene invites a tap now, if it does: the middle of its own button, or of the
/// one that it has lit or lets taps through to.
std::optional<Vec2> FindInvitation();

}  // namespace HomeTutorials

#pragma once

#include "engine/test/TestEngine.h"

/// Plays the tutorials of the home scene as an obedient player does; `FollowLevelTutorial.h` plays those of levels. Set
/// `WholeGame::tutorials` to get them.
namespace HomeTutorials {

/// Returns the running tutorial's name, or an empty string.
std::string Current();
/// Runs until the current tutorial invites a tap, and returns where: its own button, or the button that it has lit or
/// lets taps through to. Returns nullopt if it ends first, or if none is running.
std::optional<Vec2> WaitForInvitation(TestEngine& engine);
/// Taps where it is invited to until no tutorial is running, and returns the number of taps. `beforeTap` runs at each
/// step.
int Follow(TestEngine& engine, const std::function<void()>& beforeTap = {});

}  // namespace HomeTutorials

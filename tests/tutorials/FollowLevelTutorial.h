#pragma once

#include "engine/test/TestEngine.h"

/// Plays the tutorials inside a level as an obedient player does. Set `WholeGame::tutorials` to get them.
namespace LevelTutorials {

bool IsRunning();
/// Runs until the current tutorial invites a tap, and returns where: its continue button, the hand, a lit cell or
/// button, or anywhere on an item introduction. Returns nullopt if it ends first, or if none is running.
std::optional<Vec2> WaitForInvitation(TestEngine& engine);
/// Taps where it is invited to until no tutorial is running, and returns the number of taps. `beforeTap` runs at each
/// step.
int Follow(TestEngine& engine, const std::function<void()>& beforeTap = {});

}  // namespace LevelTutorials

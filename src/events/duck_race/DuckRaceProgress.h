#pragma once

#include <string>
#include <vector>

/// What the player's try looks like right now; see `DuckRaceEventService::GetState`.
enum class DuckRaceState { None, WaitingForJoin, Playing, PlayerFinished, OthersFinished, DurationFinished };

/// One lane of the race.
struct DuckRaceProgress {
    /// This many ducks win a prize, and the race ends when they have finished.
    static constexpr int PodiumSize = 3;

    bool IsOnPodium() const { return rank <= PodiumSize; }

    int id = 0;
    std::string name;
    int currentStep = 0;
    int rank = 0;  // from 1
    bool isPlayer = false;
    bool initialized = false;  // false for a lane whose opponent is not known yet
    /// When the duck reached its step, in Unix seconds. Before the first step, its place in the starting order.
    int lastPassTime = 0;
};

/// The player's lane comes first. There are at most five.
using DuckRaceProgresses = std::vector<DuckRaceProgress>;

#pragma once

#include <string>
#include <vector>

class Json;

// Parts of the level events. The functions describe the level being played.

Json JsonLevelInfo();
/// Which boosters the player starts the level with.
Json JsonPrelevelInfo();
Json GetLevelStartGoals();
Json GetLevelEndGoals();

/// One step of a labyrinth party.
struct JsonTunnelStage {
    int level_order = 0;  // from 0
    int level_no = 0;
    std::string level_version;
    int moves_made = 0;
    std::string status;
    int reward_coins = 0;
    std::vector<int> enter, exit;

    Json Serialize() const;
};

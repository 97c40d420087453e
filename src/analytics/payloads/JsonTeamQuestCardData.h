#pragma once

#include "analytics/payloads/JsonBuilding.h"

/// The team quest that the player holds.
struct JsonTeamQuestCardData {
    /// `index` counts from 0, and is -1 for a quest that the event doesn't list.
    JsonTeamQuestCardData(std::string type, int index, int goal, int collected, int reward)
        : quest_type(std::move(type)),
          quest_index(index + 1),
          quest_goal(goal),
          quest_collected(collected),
          quest_reward(reward) {}

    Json Serialize() const {
        return JsonObject({{"quest_type", quest_type},
                           {"quest_index", quest_index},
                           {"quest_goal", quest_goal},
                           {"quest_collected", quest_collected},
                           {"quest_reward", quest_reward}});
    }

    std::string quest_type;
    int quest_index, quest_goal, quest_collected, quest_reward;
};

#pragma once

#include "app/log/LogTag.h"
#include "data/rewards/RewardData.h"

class Json;

/// What a marathon collects.
enum class MarathonEventType { None, YellowCube };

struct MarathonEventStep {
    int Step = 0;    // only orders the steps; everything else addresses them by position
    int Target = 0;  // cubes
    std::shared_ptr<RewardData> Reward;
};

/// The steps of one marathon. Parsing draws the contents of its chests and choices.
struct MarathonEventData {
    static constexpr LogTag Tag = LogTag::Marathon;
    static constexpr const char* Kind = "marathon";
    enum ChestType { StandardChest, RedChest, BlueChest };

    explicit MarathonEventData(const Json& json);
    /// Returns the `ChestType` of a step's chest.
    static int GetChestColor(const RewardData& reward);

    MarathonEventType Type = MarathonEventType::None;
    std::vector<MarathonEventStep> Steps;  // in order
};

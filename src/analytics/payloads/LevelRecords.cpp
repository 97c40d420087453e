#include "analytics/payloads/LevelRecords.h"

#include "analytics/payloads/JsonBuilding.h"
#include "app/levels/LevelType.h"
#include "board/Level.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/goals/LevelGoalService.h"
#include "data/inventory/InventoryType.h"
#include "engine/util/Unicode.h"
#include "items/ItemType.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "protocol/level/LevelData.pb.h"

Json JsonLevelInfo() {
    const Level& level = Level::Instance();
    const std::string targets = JoinNumbers(level.Data->planemachinetargets(), ", ");
    return JsonObject({{"level_moves", level.Data->move()},
                       {"level_color_count", level.ColorCount},
                       {"pm_goal", targets.empty() ? "[ ]" : "[ " + targets + " ]"}});
}

Json JsonPrelevelInfo() {
    // The panel places them shortly after the level's start has been reported.
    const std::vector<InventoryType> types = SpecialItemBoosterService::Instance().GetLevelStartBoosterTypes();
    const auto isUsed = [&types](InventoryType booster) {
        return int(std::ranges::any_of(
            types, [&](InventoryType type) { return InventoryTypeUtil::GetVariant(type, false) == booster; }));
    };
    return JsonObject({{"rocket", isUsed(InventoryType::Rocket)},
                       {"bomb", isUsed(InventoryType::Bomb)},
                       {"plane", isUsed(InventoryType::Plane)}});
}

// ---- goals ----

/// "colorcrate" for the goal of `ColorCrateItem`; "cube" for cubes of any colour.
static std::string GoalName(int goalType) {
    std::string name = ItemTypeExtensions::ToItemName(GoalTypeExtensions::ToItemType(goalType));
    if (name.ends_with("Item")) name.resize(name.size() - 4);
    return ToLower(name);
}

static int CountOf(int goalType) { return GoalTypeCountService::Instance().GetCountOfRuleAmount(goalType); }

Json GetLevelStartGoals() {
    const Data::Level::LevelData& level = *Level::Instance().Data;
    Json goals = Json::List();
    const auto add = [&](std::string type, int amount, int goalType) {
        goals.Add(JsonObject({{"type", std::move(type)}, {"amount", amount}, {"count_of", CountOf(goalType)}}));
    };
    if (level.leveltype() == LevelType::Coin)
        add("coin", 0, GoalType::CoinGoal);
    else
        for (const auto& goal : level.goaldata()) add(GoalName(goal.goaltype()), goal.amount(), goal.goaltype());
    return goals;
}

Json GetLevelEndGoals() {
    const Data::Level::LevelData& level = *Level::Instance().Data;
    Json goals = Json::List();
    const auto add = [&](std::string type, int starting, int remaining, int goalType) {
        goals.Add(JsonObject({{"type", std::move(type)},
                              {"starting_amount", starting},
                              {"remaining_amount", remaining},
                              {"count_of", CountOf(goalType)}}));
    };
    if (level.leveltype() == LevelType::Coin)
        add("coin", 0, LevelCoinPartyService::Instance().CurrentCoins, GoalType::CoinGoal);
    else
        for (const auto& goal : level.goaldata())
            add(GoalName(goal.goaltype()), goal.amount(), LevelGoalService::Instance().GetGoalCount(goal.goaltype()),
                goal.goaltype());
    return goals;
}

Json JsonTunnelStage::Serialize() const {
    return JsonObject({{"level_order", level_order},
                       {"level_no", level_no},
                       {"level_version", level_version},
                       {"moves_made", moves_made},
                       {"status", status},
                       {"reward_coins", reward_coins},
                       {"enter", JsonList(enter)},
                       {"exit", JsonList(exit)}});
}

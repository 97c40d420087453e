#include "analytics/payloads/LevelEndStatus.h"

#include "analytics/FPSMeter.h"
#include "analytics/LevelStatistics.h"
#include "analytics/payloads/JsonBaseData.h"
#include "analytics/payloads/JsonInventory.h"
#include "analytics/payloads/LevelRecords.h"
#include "app/files/FileService.h"
#include "board/Level.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Numbers.h"
#include "items/ItemType.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

template <class Key, class Value> static Value ValueOrEmpty(const std::map<Key, Value>& map, Key key) {
    const auto found = map.find(key);
    return found == map.end() ? Value() : found->second;
}

static Json SpecialItems(const LevelStatistics& statistics) {
    const auto single = [&](int type) { return int(ValueOrEmpty(statistics.SpecialItems, type).size()); };
    const auto combo = [&](int type) {
        const std::vector<int> moves = ValueOrEmpty(statistics.SpecialItems, type);
        return JsonObject({{"count", int(moves.size())}, {"moves_done", JoinNumbers(moves, ",")}});
    };
    return JsonObject({{"r", single(ItemType::RocketItem)},
                       {"b", single(ItemType::BombItem)},
                       {"m", single(ItemType::MagnetItem)},
                       {"p", single(ItemType::PlaneMachineItem)},
                       {"rr", combo(ItemType::DoubleRocketComboItem)},
                       {"br", combo(ItemType::BombRocketComboItem)},
                       {"bb", combo(ItemType::DoubleBombComboItem)},
                       {"mr", combo(ItemType::MagnetRocketComboItem)},
                       {"mb", combo(ItemType::MagnetBombComboItem)},
                       {"mm", combo(ItemType::DoubleMagnetComboItem)},
                       {"pr", combo(ItemType::PlaneMachineRocketComboItem)},
                       {"pb", combo(ItemType::PlaneMachineBombComboItem)},
                       {"pm", combo(ItemType::PlaneMachineMagnetComboItem)},
                       {"pp", combo(ItemType::DoublePlaneMachineComboItem)}});
}

static Json CubeItems(const LevelStatistics& statistics) {
    Json json = Json::Object();
    int color = 1;
    for (const char* const key : {"y", "r", "b", "g", "p", "o"})
        json.Set(key, ValueOrEmpty(statistics.CubeItems, MatchType(color++)));
    return json;
}

static Json BoosterUse(LevelStatistics& statistics) {
    const std::map<InventoryType, std::vector<int>>& used = statistics.GetUsedBoosters();
    Json json = Json::Object();
    for (const InventoryType type : {InventoryType::Hammer, InventoryType::AnvilAndGlove, InventoryType::Dice,
                                     InventoryType::Rocket, InventoryType::Bomb, InventoryType::Plane}) {
        const std::vector<int> moves = ValueOrEmpty(used, type);
        const int count = used.contains(type) ? std::max(1, int(moves.size())) : 0;  // placed but unused counts as one
        json.Set(LevelStatistics::GetInventoryItemName(type),
                 JsonObject({{"count", count}, {"used_moves", JsonList(moves)}}));
    }
    return json;
}

static Json Metrics(const LevelStatistics& statistics) {
    return JsonObject({{"cube_wrong_move", statistics.CubeWrongMoveCount},
                       {"item_wrong_move", statistics.ItemWrongMoveCount},
                       {"shuffle", JsonList(statistics.ShuffleMoveIndexes)},
                       {"swipe", statistics.SwipeCount}});
}

static Json MagnetCubeExplodes(const LevelStatistics& statistics) {
    const auto count = [&](ExecuteType type) { return ValueOrEmpty(statistics.MagnetCubeExecutes, type); };
    return JsonObject({{"m", count(ExecuteType::Magnet)},
                       {"mr", count(ExecuteType::MagnetRocket)},
                       {"mb", count(ExecuteType::MagnetBomb)},
                       {"mm", count(ExecuteType::DoubleMagnet)},
                       {"mp", count(ExecuteType::PlaneMagnet)}});
}

Json LevelEndStatus::Serialize() const {
    LevelStatistics& statistics = LevelStatistics::Instance();
    LevelStrategyService& strategy = LevelStrategyService::Instance();
    const Level& level = Level::Instance();
    const InventoryService& inventory = InventoryService::Instance();
    const FPSMeter& meter = *statistics.FPSMeter;
    Json json = With(JsonSessionData::Serialize(),
                     {{"ego_used", statistics.EgoUsed},
                      {"ego_shown", statistics.EgoShown},
                      {"pm_goal", JsonList(level.Data->planemachinetargets())},
                      {"pm_reached", JsonList(statistics.PmReached)},
                      {"pm_used", JsonList(statistics.PmUsed)},
                      {"pm_use_type", JsonList(statistics.PmUseType)},
                      {"ego_quit_warning", statistics.LastLevelQuitWarningShown},
                      {"pm_progress_at_level_end", pmProgressAtLevelEnd},
                      {"level_version", strategy.GetLevelVersion()},
                      {"level_environment", EnumName(LevelDataEnvironment(level.Data->levelenvironment()))},
                      {"score_gained", score},
                      {"special_items", SpecialItems(statistics)},
                      {"cube_items", CubeItems(statistics)},
                      {"booster_use", BoosterUse(statistics)},
                      {"level_color_count", level.ColorCount},
                      {"level_goals", GetLevelEndGoals()},
                      {"inventory", JsonInventory(true).Serialize()},
                      {"metrics", Metrics(statistics)},
                      {"magnet_cube_explodes", MagnetCubeExplodes(statistics)},
                      {"max_level", inventory.CurrentLevel()},
                      {"where", where},
                      {"level_status", levelStatus},
                      {"win_state", winState},
                      {"episode_id", inventory.CurrentEpisodeId()},
                      {"action_id", inventory.CurrentEpisodeActions()},
                      {"min_fps", NumberText(meter.MinimumFps())},
                      {"max_fps", NumberText(meter.MaximumFps())},
                      {"avg_fps", NumberText(meter.AverageFps())},
                      {"under_50_fps", meter.SpikeCount()},
                      {"duration", statistics.StartTime == 0 ? 0 : int(Time::Real() - statistics.StartTime)},
                      {"level_rewards", Json::List()}});  // the strategy appends to it
    strategy.FillLevelEndStatusData(json);
    return json;
}

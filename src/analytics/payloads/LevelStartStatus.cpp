#include "analytics/payloads/LevelStartStatus.h"

#include "analytics/payloads/JsonBaseData.h"
#include "analytics/payloads/JsonInventory.h"
#include "analytics/payloads/LevelRecords.h"
#include "app/files/FileService.h"
#include "app/levels/LevelType.h"
#include "app/platform/Constants.h"
#include "board/Level.h"
#include "data/inventory/InventoryService.h"
#include "engine/platform/Device.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/team_quest/TeamQuestAnalyticsHelper.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/strategies/LevelStrategyService.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "protocol/level/LevelData.pb.h"

static int DirectorsFavorStep() {
    auto& favor = DirectorsFavorEventService::Instance();
    const bool applies = favor.IsEventAvailable() && LevelStrategyService::Instance().IsDirectorFavorAvailable();
    return applies ? favor.CachedStateBeforeLevelStart() + 1 : -1;
}

static int DuckRaceEventId() {
    auto& race = DuckRaceEventService::Instance();
    return race.IsTryActive(race.StateAtLevelStart) ? race.GetEventId() : -1;
}

static Json TunnelStages() {
    const auto labyrinth = LabyrinthPartyService::Instance().ActiveLabyrinth;
    if (!labyrinth) return {};
    LevelStrategyService& strategy = LevelStrategyService::Instance();
    Json stages = Json::List();
    for (int i = 0; i < labyrinth->StepCount(); ++i) {
        const auto& step = labyrinth->GetStep(i);
        const auto file = FileService::Instance().LoadLevel(strategy.GetLevelName(step.LevelNo),
                                                            strategy.GetLevelFolder(), strategy.TryLoadAbLevels());
        if (!file) continue;
        stages.Add(JsonTunnelStage{.level_order = i,
                                   .level_no = step.LevelNo,
                                   .level_version = file->version(),
                                   .status = labyrinth->IsStepPaid(i) ? "completed" : "not_completed",
                                   .reward_coins = step.RewardAmount,
                                   .enter = {file->labyrinthentrances().begin(), file->labyrinthentrances().end()},
                                   .exit = {file->labyrinthexits().begin(), file->labyrinthexits().end()}}
                       .Serialize());
    }
    return stages;
}

static Json HeldTeamQuest() {
    if (!TeamQuestAnalyticsHelper::CanSendLevelStartEnd()) return {};
    return TeamQuestAnalyticsHelper::GetJsonTeamQuestInnerCardData().Serialize();
}

Json LevelStartStatus::ToJson() const {
    const Level& level = Level::Instance();
    const InventoryService& inventory = InventoryService::Instance();
    auto& league = ChampionsLeagueEventService::Instance();
    const bool isCoinParty = level.Data->leveltype() == LevelType::Coin;
    return With(JsonSessionData::Fields(),
                {{"inventory", JsonInventory(true).Serialize()},
                 {"device_model", Device::Get().modelName},
                 {"os_version", Constants::OSVersion()},
                 {"level_move", level.Data->move()},
                 {"directors_favor", DirectorsFavorStep()},
                 {"level_color_count", level.ColorCount},
                 {"level_goals", GetLevelStartGoals()},
                 {"used_prelevels", JsonPrelevelInfo()},
                 {"duck_race_event_id", DuckRaceEventId()},
                 {"entry_fee", isCoinParty ? CoinPartyService::Instance().TryToPlayCoinPartyEntryCost : 0},
                 {"risk_moves", isCoinParty ? JsonList(LevelCoinPartyService::Instance().AllRiskMoves()) : Json()},
                 {"risk_coins", isCoinParty ? JsonList(LevelCoinPartyService::Instance().AllRiskCoins()) : Json()},
                 {"episode_id", inventory.CurrentEpisodeId()},
                 {"action_id", inventory.CurrentEpisodeActions()},
                 {"tunnel_stages", level.Data->leveltype() == LevelType::Labyrinth ? TunnelStages() : Json()},
                 {"cl_trophy_count", league.IsPlayingChampionsLeague() ? league.GetProgressToGain() : 0},
                 {"tq_card_data", HeldTeamQuest()},
                 {"level_move_segment_offset", level_move_segment_offset},
                 {"level_threshold", level_threshold}});
}

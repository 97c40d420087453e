#include "level/win/ChampionsLeagueWinLevel.h"

#include "app/levels/LevelType.h"
#include "data/inventory/InventoryService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/marathon/MarathonEventService.h"

REGISTER_COMPONENT(ChampionsLeagueWinLevel);

void ChampionsLeagueWinLevel::UpdateUserProgress() {
    InventoryService& inventory = InventoryService::Instance();
    inventory.TryChangeTogether("Counting a won round for the duck race",
                                [] { DuckRaceEventService::Instance().OnLevelWon(LevelType::Main, 1); });
    inventory.TryChangeTogether("Counting a won round for the marathon",
                                [] { MarathonEventService::Instance().OnLevelWon(); });
}

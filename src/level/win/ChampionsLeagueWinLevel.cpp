#include "level/win/ChampionsLeagueWinLevel.h"

#include "app/levels/LevelType.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/marathon/MarathonEventService.h"

REGISTER_COMPONENT(ChampionsLeagueWinLevel);

void ChampionsLeagueWinLevel::UpdateUserProgress() {
    DuckRaceEventService::Instance().OnLevelWon(LevelType::Main, 1);
    MarathonEventService::Instance().OnLevelWon();
}

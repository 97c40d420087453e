#include "level/win/ChampionsLeagueWinLevel.h"

#include "app/levels/LevelType.h"
#include "events/LiveEvents.h"

REGISTER_COMPONENT(ChampionsLeagueWinLevel);

void ChampionsLeagueWinLevel::UpdateUserProgress() { LiveEvents::OnWinStored(LevelType::Main, 1); }

#include "level/win/ChampionsLeagueWinLevel.h"

#include "events/LiveEvents.h"

REGISTER_COMPONENT(ChampionsLeagueWinLevel);

void ChampionsLeagueWinLevel::UpdateUserProgress() { LiveEvents::OnWinStored(); }

#pragma once

#include <array>

/// The live events, as the servers number them.
enum class EventType {
    DirectorsFavor = 1,
    DuckRace = 2,
    Marathon = 3,
    TrophyTournament = 4,
    ChampionsLeague = 5,
    LightningDuel = 6,
    TeamQuest = 7,
};

/// The kinds that the game asks the backend about.
inline constexpr std::array AvailableEventTypes{
    EventType::DirectorsFavor,  EventType::DuckRace,      EventType::Marathon, EventType::TrophyTournament,
    EventType::ChampionsLeague, EventType::LightningDuel, EventType::TeamQuest};

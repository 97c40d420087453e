#pragma once

#include <array>

/// The live events, as the servers number them.
namespace EventType {
enum : int {
    DirectorsFavor = 1,
    DuckRace = 2,
    Marathon = 3,
    TrophyTournament = 4,
    ChampionsLeague = 5,
    LightningDuel = 6,
    TeamQuest = 7
};
/// What the game asks the backend about.
inline constexpr std::array AvailableEventTypes{1, 2, 3, 4, 5, 6, 7};
}  // namespace EventType

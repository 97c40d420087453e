#pragma once

/// The names of the live events as players read them.
namespace EventNames {

inline constexpr const char* DirectorsFavor = "Director's Favor";
inline constexpr const char* DuckRace = "Duck Race";
inline constexpr const char* Marathon = "Darova Vodorur";
inline constexpr const char* TrophyTournament = "Vovido Zar";
inline constexpr const char* ChampionsLeague = "Vovuduz Irivoz";
inline constexpr const char* LightningDuel = "Lightning Duel";
inline constexpr const char* TeamQuest = "Team Quest";

}  // namespace EventNames

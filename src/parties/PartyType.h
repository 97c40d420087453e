#pragma once

#include <array>

/// The party modes, as the servers number them. The level type of a party's levels has the same number.
enum class PartyType { Puzzle = 1, Coin = 2, Reflex = 3, Labyrinth = 4 };

/// The kinds that the game asks the backend about.
inline constexpr std::array AvailablePartyTypes{PartyType::Puzzle, PartyType::Coin, PartyType::Reflex,
                                                PartyType::Labyrinth};

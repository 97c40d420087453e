#pragma once

#include <array>

/// The party modes, as the servers number them. The level type of a party's levels has the same number.
enum class PartyType { Puzzle = 1, Coin = 2, Reflex = 3, Labyrinth = 4 };

/// The kinds that the game asks the backend about.
inline constexpr std::array AvailablePartyTypes{PartyType::Puzzle, PartyType::Coin, PartyType::Reflex,
                                                PartyType::Labyrinth};

class PartyTypeExtension {
public:
    /// The name that players see.
    static constexpr const char* ToPartyName(PartyType partyType) {
        switch (partyType) {
            case PartyType::Puzzle: return "Party Hard";
            case PartyType::Coin: return "Coin Shower";
            case PartyType::Reflex: return "Color Catch";
            case PartyType::Labyrinth: return "Coin Tunnel";
        }
        return "";
    }
};

#pragma once

#include "game/WholeGame.h"
#include "parties/PartyBase.h"

/// The whole game, for a player who has unlocked all four kinds of party.
class PartyGame : public WholeGame {
public:
    static constexpr int PlayerLevel = 45, PartyId = 7;

    /// Stores a party that runs for a day and is played on that level file; for a labyrinth, its first step. Call it at
    /// home.
    static std::shared_ptr<PartyBase> AddParty(PartyType type, int levelNo, bool isSeen = true);
    /// Adds such a party and begins to load its level. Call it at home.
    static void StartPartyLevel(PartyType type, int levelNo);

protected:
    /// Starts a new game without a server, and returns in that party's level with the board at rest.
    void OpenPartyLevel(PartyType type, int levelNo);
};

#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// The tutorials inside a level.
class GameTutorialService final : public GamePlayScoped<GameTutorialService> {
public:
    /// The first levels are played without counting moves.
    static constexpr int FirstLevelWithMoves = 6;
    static bool IsInfinityMovesLevel(int levelNo) { return levelNo < FirstLevelWithMoves; }
    /// Levels that introduce one of the boosters below the board.
    static bool IsInGameBoosterTutorialLevel(int levelNo) { return levelNo == 9 || levelNo == 11 || levelNo == 14; }
    static bool IsPrelevelBoosterTutorialLevel(int levelNo) { return levelNo == 8; }
    /// One that needs the board as it was authored.
    bool IsThereAnyPrelevelBoosterBlockingTutorial() const { return false; }

    void Update() {}
    void EndCurrentTutorial() {}
    void ListUpcomingTutorials() {
        NOT_BUILT_YET("in-level lessons, with those of the first rescue and reflex levels");
    }
    /// Returns true if a tutorial starts with the level; event animations then wait for it to end.
    bool TryTriggerLevelSessionStartTutorial() {
        NOT_BUILT_YET("the lesson of the first labyrinth");
        return false;
    }
};

#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// The lessons inside a level.
class GameTutorialService final : public GamePlayScoped<GameTutorialService> {
public:
    /// The first levels are played without counting moves.
    static constexpr int FirstLevelWithMoves = 6;
    static bool IsInfinityMovesLevel(int levelNo) { return levelNo < FirstLevelWithMoves; }

    void Update() {}
    void ListUpcomingTutorials() { NOT_BUILT_YET("in-level lessons"); }
    /// True when a lesson starts with the level; event animations then wait for its end.
    bool TryTriggerLevelSessionStartTutorial() { return false; }
};

#pragma once

#include "level/win/WinLevel.h"

/// Ends a won round of the champions league. It gives coins but no star, and the player's main level stays.
class ChampionsLeagueWinLevel final : public WinLevel {
public:
    static void Describe(Description<ChampionsLeagueWinLevel>&) {}

private:
    std::string LevelWonDialogPrefabPath() const override { return "UI/ChampionsLeague/ChampionsLeagueLevelWonDialog"; }
    void ClaimStar() override {}
    void UpdateUserProgress() override;
};

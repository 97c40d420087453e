#pragma once

#include "app/levels/LevelType.h"
#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

namespace LevelDifficulty {
enum : int { Normal, Hard, SuperHard };
}
namespace RescueLevelTheme {
enum : int { Lava, Water };
}

/// The level that is about to be played or being played. Every way into a level selects it here; the selection outlives
/// the switch from home to the level.
class LevelDataService final : public ApplicationScoped<LevelDataService> {
public:
    static constexpr int LastLevel = 1000;
    static constexpr int MaxLevelWidth = 9, MaxLevelHeight = 12;  // a level beyond these counts as large

    int LevelNo = 0;
    int LevelOrder = 0;  // within its party
    bool LargeLevel = false;
    int LevelType = ::LevelType::Main;
    int LevelDifficulty = ::LevelDifficulty::Normal;
    std::string LevelMode;  // "Level", "Party_Coin"...

    /// Returns false and keeps the old selection if no level file could be read, or none that can be played in this
    /// mode; the caller must then stay where it is and charge nothing. Selecting the same level again keeps the loaded
    /// data, unless its mode has changed.
    bool SetSelectedLevel(int levelNo, int levelType, int levelOrder = 0);
    void ClearSelectedLevel();

    /// The level with its number, moves and goals adjusted, or null if nothing is selected. Copy the pointer to use it
    /// beyond the current call.
    const std::shared_ptr<Data::Level::LevelData>& SelectedLevelData() const { return _selectedLevelData; }
    /// For levels that don't come from a file; must not be null. Negative goal amounts are made positive.
    void SetSelectedLevelData(std::shared_ptr<Data::Level::LevelData> levelData);
    /// Undoes the adjustments made when the level was last built.
    void RenewSelectedLevelData();

    /// "Level 33"
    std::string SelectedLevelInfo() const;
    bool IsSelectedLevelTypeParty() const;
    static bool IsLargeLevel(const Data::Level::LevelData& levelData);
    static bool IsReachedLastLevel();
    static bool AreMoreLevelsAvailable();

private:
    std::shared_ptr<const Data::Level::LevelData> _levelFile;  // as selected, never changed
    std::shared_ptr<Data::Level::LevelData> _selectedLevelData;
};

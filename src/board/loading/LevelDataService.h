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
    static constexpr int MaxLevelWidth = 9, MaxLevelHeight = 12;  // beyond them a level is large

    int LevelNo = 0;
    int LevelOrder = 0;  // within its party
    bool LargeLevel = false;
    int LevelType = ::LevelType::Main;
    int LevelDifficulty = ::LevelDifficulty::Normal;
    std::string LevelMode;  // "Level", "Party_Coin"...

    /// False, with the old selection in place, when no level file at all could be read. Selecting the same level again
    /// keeps it, unless its mode has changed meanwhile.
    bool SetSelectedLevel(int levelNo, int levelType, int levelOrder = 0);
    void ClearSelectedLevel();

    /// The file with the adjustments of its number, moves and goals; none when nothing is selected. Keep a copy of the
    /// pointer to use it beyond the current call.
    const std::shared_ptr<Data::Level::LevelData>& SelectedLevelData() const { return _selectedLevelData; }
    /// For levels that come from elsewhere than a file; never none. Goal amounts lose their sign.
    void SetSelectedLevelData(std::shared_ptr<Data::Level::LevelData> levelData);
    /// Undoes what was adjusted while the level was built the last time.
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

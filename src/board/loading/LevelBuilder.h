#pragma once

#include "app/scopes/ServiceScope.h"

class Grid;
class ItemGroupManager;
namespace Data::Level {
class LevelData;
}

/// Turns the selected level file into a board: cells and border once a level, groups and starting items at every
/// attempt.
class LevelBuilder final : public GamePlayScoped<LevelBuilder> {
public:
    static constexpr const char* GridContainerName = "GridContainer";

    void BuildLevel();

    std::unique_ptr<Grid> CreateGrid(const Data::Level::LevelData& levelData);
    /// Draws which candidates of each group this attempt uses. After the goal type counts know the level's count-of
    /// rules.
    std::unique_ptr<ItemGroupManager> CreateItemGroups(const Data::Level::LevelData& levelData);
    /// After goals and fills know the level, so that these items count.
    void CreateInitialItems(Grid& grid, const Data::Level::LevelData& levelData);

    /// Kept from level to level as long as the scene lives.
    static SceneObject* GridContainer() { return _gridContainer.Get(); }
    static void DestroyGridContainer();

private:
    static SceneObject* CreateGridContainer(const Data::Level::LevelData& levelData);

    static inline Ref<SceneObject> _gridContainer;
};

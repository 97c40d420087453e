#pragma once

#include "app/scopes/ServiceScope.h"

class Grid;
class ItemGroupManager;
namespace Data::Level {
class LevelData;
}

/// Builds the board from the selected level file: cells and border once per level, groups and starting items for every
/// attempt.
class LevelBuilder final : public GamePlayScoped<LevelBuilder> {
public:
    static constexpr const char* GridContainerName = "GridContainer";

    void BuildLevel();

    std::unique_ptr<Grid> CreateGrid(const Data::Level::LevelData& levelData);
    /// Randomly picks the candidates of each group for this attempt. `GoalTypeCountService` must already have the
    /// level's count-of rules.
    std::unique_ptr<ItemGroupManager> CreateItemGroups(const Data::Level::LevelData& levelData);
    /// Call after goals and fills are initialized, so that these items are counted.
    void CreateInitialItems(Grid& grid, const Data::Level::LevelData& levelData);

    /// Kept from level to level as long as the scene lives.
    static SceneObject* GridContainer() { return _gridContainer.Get(); }
    static void DestroyGridContainer();

private:
    static SceneObject* CreateGridContainer(const Data::Level::LevelData& levelData);

    static inline Ref<SceneObject> _gridContainer;
};

#pragma once

#include "app/scopes/ServiceScope.h"
#include "level/parties/labyrinth/paths/PathExistenceFinder.h"
#include "level/parties/labyrinth/tunnel/LabyrinthSoil.h"
#include "level/parties/labyrinth/tunnel/TunnelPlan.h"

class LabyrinthEntrance;
class LabyrinthRewardContainer;

/// One attempt at one step of a labyrinth: its gates, the tunnels around the board, and what stands in them.
class LevelLabyrinthPartyService final : public LevelSessionScoped<LevelLabyrinthPartyService> {
public:
    /// The level's board must have been built.
    LevelLabyrinthPartyService();

    PathExistenceFinder Paths;
    std::vector<GridPoint> Gates;  // the entrance and exit cells
    TunnelPlan Plan;
    std::vector<LabyrinthSoil> RoadSoils;  // the tutorial lifts copies of them above the dimmed screen
    Ref<LabyrinthRewardContainer> RewardContainer;
    Ref<LabyrinthEntrance> EntranceObject;  // only at the first stage
    Vec3 MoleStartPosition;                 // in the grid's container

    void InitializeLevel(const Data::Level::LevelData& data);
    void Destroy() override;

private:
    void InitializeGridVisuals(float orthographicSize);
    void CreateEntranceObject(float orthographicSize);
    void DrawEntranceTunnels(float orthographicSize);
    void CreateRewardContainer(float orthographicSize);

    Subscription _validMove, _itemRemoved;
};

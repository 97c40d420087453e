#pragma once

#include <vector>

#include "app/util/Direction.h"

/// The tunnels outside a labyrinth's board, in the board's coordinates: from above the screen to the entrances, from
/// the exits to the reward's chamber, and on to the next step. They meet in the middle column.
class TunnelPlan {
public:
    TunnelPlan(int width, int height) : _middle(width / 2), _height(height) {}

    std::vector<GridPoint> Roads;
    /// Where a road ends without a wall: at the board's gates, and beyond the screen.
    std::vector<GridPoint> Holes;
    /// From the board's top row to the end of the shaft above it.
    int EntranceSize = 0;
    /// The world height of the last tile of the shaft that leads down.
    float ExitTilePosition = 0;

    /// From above the screen straight down to just above the board's top row.
    void DrawShaft(int column, float orthographicSize);
    void DrawDirectEnterances(int column, float orthographicSize);
    void DrawRewardPrefabEnterFromCoordinate(GridPoint exit);
    void RewardContainer();
    void DrawDirectPrefabExit(float rewardWorldY, float orthographicSize);

    bool IsRoad(GridPoint point) const;
    bool IsHole(GridPoint point) const;

private:
    /// Adds a row or a column of tiles, including both ends.
    void AddLine(GridPoint from, GridPoint to);

    int _middle, _height;
};

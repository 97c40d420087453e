#pragma once

#include "app/scopes/ServiceScope.h"
#include "level/parties/labyrinth/tunnel/LabyrinthSoil.h"
#include "level/parties/labyrinth/tunnel/TunnelArt.h"

class Grid;
class PathExistenceFinder;
class TunnelPlan;

/// Lays the tiles of a labyrinth step: the frame, one inner tile for each cell, and the roads outside the board. It
/// takes the place of `BorderBuilder`.
class LabyrinthBorderBuilder final : public GamePlayScoped<LabyrinthBorderBuilder> {
public:
    Ref<SceneObject> BorderObject;  // holds the frame and the roads
    Ref<SceneObject> InnerBorder;

    /// Leaves the frame open above the entrances and below the exits.
    void CreateBorder(const Grid& grid, const PathExistenceFinder& gates);
    /// Returns the tiles of the roads and of their walls.
    std::vector<LabyrinthSoil> DrawPlan(const TunnelPlan& plan) const;
    /// Redraws the inner tiles around cells that have been emptied.
    void UpdateInnerBorder();
    void DestroyBorders();

private:
    void CreateInnerBorder(const Grid& grid);
    LabyrinthSoil CreateCellTile(SceneObject* parent, LabyrinthSoil::TileType type, GridPoint position) const;
    LabyrinthSoil::Neighbors RoadNeighbors(const TunnelPlan& plan, GridPoint position) const;

    TunnelArt _art;
    int _gridRightEdge = 0;
    std::vector<GridPoint> _gates;
    std::vector<LabyrinthSoil> _innerGridSoils;
};

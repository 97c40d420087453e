/*
 * Works out what surrounds each place of a labyrinth step and has LabyrinthSoil tiles draw the
 * result. CreateBorder goes first: it sets the gates, the right edge and the layer that
 * UpdateInnerBorder and DrawPlan use later. The three kinds of tile share the same drawing code
 * and differ in what they count as open, closed or outside. The frame and roads are drawn once,
 * while the inner tiles are kept and updated as cells empty.
 */
#include "level/parties/labyrinth/tunnel/LabyrinthBorderBuilder.h"

#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "level/parties/labyrinth/paths/PathExistenceFinder.h"
#include "level/parties/labyrinth/tunnel/TunnelPlan.h"

using Neighbors = LabyrinthSoil::Neighbors;
using State = LabyrinthSoil::State;
using TileType = LabyrinthSoil::TileType;

static SceneObject* CreateLayer(const char* name, const Grid& grid) {
    SceneObject* const object = CreateObject(name, Level::Instance().LevelContainer.Get());
    // The layer takes the grid container's position, so tiles can be placed by their grid
    // coordinates.
    object->SetLocalPosition(grid.Container->LocalPosition());
    return object;
}

LabyrinthSoil LabyrinthBorderBuilder::CreateCellTile(SceneObject* parent, TileType type, GridPoint position) const {
    const SortingService& sorting = SortingService::Instance();
    return {
        _art, parent, type, position, sorting.GetSortingForLargeLevelOrder(position), sorting.GetSortingForBorder()};
}

void LabyrinthBorderBuilder::DestroyBorders() {
    // The tiles go together with the layer that holds their objects; the next UpdateInnerBorder
    // builds both anew.
    _innerGridSoils.clear();
    ::Destroy(InnerBorder.Get());
    ::Destroy(BorderObject.Get());
}

// ---- the frame ----

void LabyrinthBorderBuilder::CreateBorder(const Grid& grid, const PathExistenceFinder& gates) {
    _gridRightEdge = grid.Width - 1;
    BorderObject = CreateLayer("Border", grid);
    _gates.clear();
    std::vector<GridPoint> openings;
    // The number is the step out of the board: an entrance at (2, 8) opens (2, 9), an exit at (2,
    // 0) opens (2, -1).
    for (const auto& [cells, outwards] : {std::pair{&gates.StartCells, 1}, {&gates.EndCells, -1}})
        for (const Cell* const cell : *cells) {
            _gates.push_back(cell->Coordinate);
            openings.push_back(cell->Coordinate + GridPoint{0, outwards});
        }

    // To the frame, the board is solid and all around it is open.
    const auto stateOf = [&](Direction direction, GridPoint neighbor) {
        // An opening counts as closed only when seen straight up or down, which spares its gate
        // the wall there. The cells beside the gate see it diagonally, as open, so their walls end
        // as they would anywhere else on the frame.
        const bool isOpening = DirectionExtensions::IsVertical(direction) && std::ranges::count(openings, neighbor);
        return grid.CellExist(neighbor) || isOpening ? State::Closed : State::Open;
    };
    for (const Cell* const cell : grid.ExistingCells)
        CreateCellTile(BorderObject.Get(), TileType::Border, cell->Coordinate)
            .Update(Neighbors::Around(cell->Coordinate, stateOf), true, false);
}

// ---- the cells ----

void LabyrinthBorderBuilder::CreateInnerBorder(const Grid& grid) {
    InnerBorder = CreateLayer("InnerBorderObject", grid);
    for (const Cell* const cell : grid.ExistingCells)
        _innerGridSoils.push_back(CreateCellTile(InnerBorder.Get(), TileType::Inner, cell->Coordinate));
}

void LabyrinthBorderBuilder::UpdateInnerBorder() {
    const Grid& grid = *Level::Instance().Grid;
    // Created on the first update, so CreateBorder has already filled _gates by then if the order
    // is kept.
    if (!InnerBorder) CreateInnerBorder(grid);
    const auto stateOf = [&](Direction, GridPoint point) {
        return !grid.CellExist(point) ? State::Outside : grid.Item(point)->LogicalItem() ? State::Closed : State::Open;
    };
    // Every tile is asked, but one whose surroundings look the same returns early, so this is
    // cheap to call after each change.
    for (LabyrinthSoil& soil : _innerGridSoils) {
        const GridPoint position = soil.Position();
        soil.Update(Neighbors::Around(position, stateOf), !grid.Item(position)->LogicalItem(),
                    std::ranges::count(_gates, position) > 0);
    }
}

// ---- the roads ----

Neighbors LabyrinthBorderBuilder::RoadNeighbors(const TunnelPlan& plan, GridPoint position) const {
    const bool isRoad = plan.IsRoad(position);
    return Neighbors::Around(position, [&](Direction direction, GridPoint neighbor) {
        // With a width of 9 the right edge is 8, so columns -1 and 9 are outside. That makes a
        // road in column 0 or 8 draw its outer wall.
        if (neighbor.x < 0 || neighbor.x > _gridRightEdge) return State::Outside;
        // A road runs freely into a hole. A wall tile sees a hole as closed, or it would put a
        // wall across it; only its upper corners count holes as open, which keeps the wall halves
        // there from being shortened.
        const bool holesAreOpen = isRoad || direction == Direction::UpRight || direction == Direction::UpLeft;
        return plan.IsRoad(neighbor) || (holesAreOpen && plan.IsHole(neighbor)) ? State::Open : State::Closed;
    });
}

std::vector<LabyrinthSoil> LabyrinthBorderBuilder::DrawPlan(const TunnelPlan& plan) const {
    // Only roads and their direct neighbours have anything to draw. A road in an outermost column draws its own outer
    // wall, in line with the frame.
    std::vector<GridPoint> places = plan.Roads;
    // The loop runs over plan.Roads because places grows inside it. The check against places keeps
    // a tile between two roads from being drawn twice.
    for (const GridPoint road : plan.Roads)
        for (const Direction direction : DirectionExtensions::OrthogonalDirections)
            if (const GridPoint next = road + DirectionExtensions::GridVector(direction);
                next.x >= 0 && next.x <= _gridRightEdge && !plan.IsHole(next) && !std::ranges::count(places, next))
                places.push_back(next);

    // All road tiles get the wood sorting of point (0, -1), whatever their own place, so they do
    // not sort among themselves by row.
    const SortingService& sorting = SortingService::Instance();
    std::vector<LabyrinthSoil> tiles;
    for (const GridPoint place : places)
        tiles
            .emplace_back(_art, BorderObject.Get(), TileType::Road, place,
                          sorting.GetSortingForLargeLevelReversedOrder({0, -1}), sorting.GetSortingForBorder())
            .Update(RoadNeighbors(plan, place), plan.IsRoad(place), false);
    return tiles;
}

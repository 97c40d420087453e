/*
 * Lays out tunnels as lists of grid points, with y growing upwards: the entrances lie from row
 * _height up, the chamber and the way out below zero. The drawing methods add straight lines
 * through AddLine, which skips tiles already listed, so lines can share corners.
 */
#include "level/parties/labyrinth/tunnel/TunnelPlan.h"

#include <algorithm>
#include <cmath>

static constexpr int ChamberTop = -2, ChamberBottom = -3;

bool TunnelPlan::IsRoad(GridPoint point) const { return std::ranges::find(Roads, point) != Roads.end(); }
bool TunnelPlan::IsHole(GridPoint point) const { return std::ranges::find(Holes, point) != Holes.end(); }

void TunnelPlan::AddLine(GridPoint from, GridPoint to) {
    const GridPoint step = DirectionExtensions::GridVector(DirectionExtensions::FindDirection(from, to));
    // Ends only on reaching `to`, so both points must lie on one straight line. Equal points give
    // one tile.
    for (GridPoint point = from;; point = point + step) {
        if (!IsRoad(point)) Roads.push_back(point);
        if (point == to) return;
    }
}

void TunnelPlan::DrawShaft(int column, float orthographicSize) {
    // Half the screen's height less half the board's, but at least 1. For size 9.6 and height 9
    // that is 10 - 4 = 6: tiles in rows 15 to 10, the hole in row 16.
    const int length = std::max(1, int(std::ceil(orthographicSize)) - _height / 2);
    EntranceSize = length + 1;
    Holes.push_back({column, _height + length + 1});
    AddLine({column, _height + length}, {column, _height + 1});
}

void TunnelPlan::DrawDirectEnterances(int column, float orthographicSize) {
    const int gallery = _height + 1;
    DrawShaft(_middle, orthographicSize);
    AddLine({_middle, gallery}, {column, gallery});
    AddLine({column, gallery}, {column, _height});
}

void TunnelPlan::DrawRewardPrefabEnterFromCoordinate(GridPoint exit) {
    AddLine({exit.x, exit.y - 1}, {exit.x, ChamberTop});
    // Stops beside the middle column, at the chamber's edge: with _middle 4, an exit in column 1
    // runs along to column 3.
    if (exit.x != _middle) AddLine({exit.x, ChamberTop}, {_middle + (exit.x < _middle ? -1 : 1), ChamberTop});
}

void TunnelPlan::RewardContainer() {
    const int left = std::max(0, _middle - 1);
    for (const int row : {ChamberTop, ChamberBottom}) AddLine({left, row}, {left + 2, row});
}

void TunnelPlan::DrawDirectPrefabExit(float rewardWorldY, float orthographicSize) {
    const float chamberBottom = rewardWorldY - 0.5f;
    // Reaches the screen's lower edge, taking its centre as height 0. For a reward at -5 and size
    // 9.6, 9.6 - 5.5 = 4.1 gives 5 tiles, rows -4 to -8, with the hole in row -9 and
    // ExitTilePosition -10.5.
    const int length = std::max(1, int(std::ceil(std::abs(orthographicSize + chamberBottom))));
    AddLine({_middle, ChamberBottom - 1}, {_middle, ChamberBottom - length});
    Holes.push_back({_middle, ChamberBottom - length - 1});
    ExitTilePosition = chamberBottom - float(length);
}

#pragma once

#include <array>
#include <memory>

#include "app/scopes/ServiceScope.h"
#include "app/util/Direction.h"
#include "board/match/ExecuteBy.h"
#include "engine/render/Sprite.h"

class AbstractRocket;
class Cell;

/// Launches and moves rocket halves. All halves of a launch share one wave, so each item is hit once. The service takes
/// over the fall locks of `lockedCells` and releases them when the last half has left the board.
class RocketService final : public GamePlayScoped<RocketService> {
public:
    using Cells = std::vector<Cell*>;

    RocketService();
    ~RocketService() override;

    // Launches from a cell, whose own item is hit first.
    void CreateRocketSubItemsAtCellVertical(Cell& cell, const ExecuteBy& executeBy, const Cells& lockedCells = {});
    void CreateRocketSubItemsAtCellHorizontal(Cell& cell, const ExecuteBy& executeBy, const Cells& lockedCells = {});
    void CreateRocketSubItemsAtCellOrthogonal(Cell& cell, const ExecuteBy& executeBy, const Cells& lockedCells = {},
                                              bool forceFloor = false);
    // Launches from a position in the grid's container. With `forceFloor`, floor items are hit even in empty cells.
    void CreateRocketSubItemAtPositionVertical(Vec3 position, const ExecuteBy& executeBy,
                                               const Cells& lockedCells = {});
    void CreateRocketSubItemAtPositionHorizontal(Vec3 position, const ExecuteBy& executeBy,
                                                 const Cells& lockedCells = {});
    void CreateRocketSubItemAtPositionOrthogonal(Vec3 position, const ExecuteBy& executeBy,
                                                 const Cells& lockedCells = {}, bool forceFloor = false);

    void Update();
    bool AnyRocketExists() const { return !_rockets.empty(); }
    void Reset();
    void Destroy() override { Reset(); }

    // These return the first coordinate in that direction that is outside the grid, and the first that is off screen.
    GridPoint GridTarget(GridPoint from, Direction direction) const;
    GridPoint ScreenTarget(GridPoint from, Direction direction) const;
    const Asset<Sprite>& GetSprite(Direction direction) const {
        return _sprites[size_t(DirectionExtensions::OrthogonalIndex(direction))];
    }

private:
    void LaunchPair(Direction first, Vec3 position, const ExecuteBy& executeBy, const Cells& lockedCells,
                    bool forceFloor = false);

    // Indexed by `DirectionExtensions::OrthogonalIndex`.
    std::array<Asset<Sprite>, 4> _sprites;
    std::vector<std::unique_ptr<AbstractRocket>> _rockets;
};

#pragma once

#include <array>
#include <memory>

#include "app/scopes/ServiceScope.h"
#include "app/util/Direction.h"
#include "board/match/ExecuteBy.h"
#include "engine/render/Sprite.h"

class AbstractRocket;
class Cell;

/// Launches the halves of rockets and flies them. What a launch hits it hits once: all its halves share the hit. The
/// fall locks of `lockedCells` are handed over to it; they are released when its last half has left the board.
class RocketService final : public GamePlayScoped<RocketService> {
public:
    using Cells = std::vector<Cell*>;

    RocketService();
    ~RocketService() override;

    // At a cell, whose own item is hit first.
    void CreateRocketSubItemsAtCellVertical(Cell& cell, const ExecuteBy& executeBy, const Cells& lockedCells = {});
    void CreateRocketSubItemsAtCellHorizontal(Cell& cell, const ExecuteBy& executeBy, const Cells& lockedCells = {});
    void CreateRocketSubItemsAtCellOrthogonal(Cell& cell, const ExecuteBy& executeBy, const Cells& lockedCells = {},
                                              bool forceFloor = false);
    // At a place in the grid's container. With `forceFloor` floors are hit even where nothing stands on them.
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

    // On the way from a coordinate: the first one outside the grid, and the one where it is out of sight.
    GridPoint GridTarget(GridPoint from, Direction direction) const;
    GridPoint ScreenTarget(GridPoint from, Direction direction) const;
    const Asset<Sprite>& GetSprite(Direction direction) const {
        return _sprites[size_t(DirectionExtensions::OrthogonalIndex(direction))];
    }

private:
    void LaunchPair(Direction first, Vec3 position, const ExecuteBy& executeBy, const Cells& lockedCells,
                    bool forceFloor = false);

    // By orthogonal index.
    std::array<int, 4> _gridBorders{};
    std::array<Asset<Sprite>, 4> _sprites;
    std::vector<std::unique_ptr<AbstractRocket>> _rockets;
};

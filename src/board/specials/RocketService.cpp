#include "board/specials/RocketService.h"

#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/ItemType.h"
#include "items/specials/AbstractRocket.h"

static constexpr int Offset = 2;  // cells beyond the edge of the screen
static constexpr int FirstFlyingSprite = 3;

RocketService::RocketService() {
    const auto& resources =
        ResourcesService::Instance().LoadItemType(ItemTypeExtensions::ToItemName(ItemType::RocketItem));
    for (size_t i = 0; resources && i < _sprites.size(); ++i)
        _sprites[i] = resources->GetSprite(FirstFlyingSprite + int(i));
}
RocketService::~RocketService() = default;

// ---- borders ----

static GridPoint TargetAt(int border, GridPoint from, Direction direction) {
    return DirectionExtensions::IsVertical(direction) ? GridPoint{from.x, border} : GridPoint{border, from.y};
}
GridPoint RocketService::GridTarget(GridPoint from, Direction direction) const {
    const Grid& grid = *Level::Instance().Grid;  // each step of a labyrinth has another one
    const int borders[] = {grid.Height, grid.Width, -1, -1};
    return TargetAt(borders[DirectionExtensions::OrthogonalIndex(direction)], from, direction);
}
GridPoint RocketService::ScreenTarget(GridPoint from, Direction direction) const {
    const Vec2 out = DirectionExtensions::Vector2(direction),
               half(CameraService::Instance().ScreenWidth / 2, CameraService::Instance().ScreenHeight / 2);
    // Not cached: the board may have moved since the last launch.
    const Vec2 edge = out * half - Level::Instance().Grid->Container->Position().XY();
    const float along = DirectionExtensions::IsVertical(direction) ? edge.y : edge.x;
    const bool isUpOrRight = out.x + out.y > 0;
    return TargetAt(isUpOrRight ? int(std::ceil(along)) + Offset : int(std::floor(along)) - Offset, from, direction);
}

// ---- launches ----

void RocketService::CreateRocketSubItemsAtCellVertical(Cell& cell, const ExecuteBy& executeBy,
                                                       const Cells& lockedCells) {
    cell.TryExecutePhysicalItem(executeBy);
    CreateRocketSubItemAtPositionVertical(cell.FixedPosition, executeBy, lockedCells);
}
void RocketService::CreateRocketSubItemsAtCellHorizontal(Cell& cell, const ExecuteBy& executeBy,
                                                         const Cells& lockedCells) {
    cell.TryExecutePhysicalItem(executeBy);
    CreateRocketSubItemAtPositionHorizontal(cell.FixedPosition, executeBy, lockedCells);
}
void RocketService::CreateRocketSubItemsAtCellOrthogonal(Cell& cell, const ExecuteBy& executeBy,
                                                         const Cells& lockedCells, bool forceFloor) {
    cell.TryExecutePhysicalItem(executeBy, forceFloor);
    CreateRocketSubItemAtPositionOrthogonal(cell.FixedPosition, executeBy, lockedCells, forceFloor);
}
void RocketService::CreateRocketSubItemAtPositionVertical(Vec3 position, const ExecuteBy& executeBy,
                                                          const Cells& lockedCells) {
    LaunchPair(Direction::Up, position, executeBy, lockedCells);
}
void RocketService::CreateRocketSubItemAtPositionHorizontal(Vec3 position, const ExecuteBy& executeBy,
                                                            const Cells& lockedCells) {
    LaunchPair(Direction::Right, position, executeBy, lockedCells);
}
void RocketService::CreateRocketSubItemAtPositionOrthogonal(Vec3 position, const ExecuteBy& executeBy,
                                                            const Cells& lockedCells, bool forceFloor) {
    LaunchPair(Direction::Up, position, executeBy, {}, forceFloor);
    LaunchPair(Direction::Right, position, executeBy, lockedCells, forceFloor);
}

void RocketService::LaunchPair(Direction first, Vec3 position, const ExecuteBy& executeBy, const Cells& lockedCells,
                               bool forceFloor) {
    std::vector<LockCounter*> fallLocks;
    for (Cell* cell : lockedCells) fallLocks.push_back(&cell->FallLockCounter);
    const auto group = std::make_shared<LockCounterGroup>(std::move(fallLocks));
    for (const Direction direction : {first, DirectionExtensions::Opposite(first)}) {
        if (DirectionExtensions::IsVertical(direction))
            _rockets.push_back(std::make_unique<VerticalRocket>());
        else
            _rockets.push_back(std::make_unique<HorizontalRocket>());
        _rockets.back()->Initialize(position, executeBy, direction, group, forceFloor);
    }
}

// ---- flight ----

void RocketService::Update() {
    for (size_t i = 0; i < _rockets.size();) {
        AbstractRocket& rocket = *_rockets[i];  // its hits may launch more rockets
        if (!rocket.UpdatePosition()) {
            ++i;
            continue;
        }
        rocket.Remove();
        _rockets.erase(_rockets.begin() + ptrdiff_t(i));
    }
}

void RocketService::Reset() {
    for (auto rocket = _rockets.rbegin(); rocket != _rockets.rend(); ++rocket) (*rocket)->Remove();
    _rockets.clear();
}

#include "play_levels/Spot.h"

#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "items/CeilItem.h"
#include "items/CubeItem.h"
#include "items/FloorItem.h"
#include "items/obstacles/generators/MailboxItem.h"
#include "items/obstacles/groups/StoneItem.h"
#include "items/obstacles/large/PopsicleItem.h"
#include "items/obstacles/layered/BalloonItem.h"
#include "items/obstacles/layered/CrateItem.h"

namespace {

constexpr float CubeOfGoal = 1, CubeOfCollector = 1.2f, ObstacleOfGoal = 3, ObstacleInTheWay = 0.6f, AnyCube = 0.05f;

/// An obstacle is worth more when few are left.
float WorthOfGoal(int goalType) {
    LevelGoalService& goals = LevelGoalService::Instance();
    return goals.IsGoalAvailable(goalType) ? ObstacleOfGoal * (1 + 3 / float(goals.GetGoalCount(goalType))) : 0;
}

float WorthOfHit(const ItemBase& item) {
    const float worth = std::max(WorthOfGoal(item.GoalType), ObstacleInTheWay);
    switch (item.ItemType) {
        case ItemType::BirdItem:
        case ItemType::GiantKeyItem:
        case ItemType::TotemItem:
        case ItemType::GloveItem:
        case ItemType::WallItem: return 0;
        case ItemType::MailboxItem: return static_cast<const MailboxItem&>(item).IsOpen() ? worth : 0;
        case ItemType::BillboardItem: return item.LayerCount() > 1 ? worth : 0;
        case ItemType::CannonItem: return WorthOfGoal(GoalType::BalloonGoal);
        case ItemType::StoneItem: return static_cast<const StoneItem&>(item).IsMostDamagedPart() ? worth : worth / 3;
        case ItemType::IceItem: return std::max(worth, ObstacleOfGoal);  // a move that hits none lets it grow
        case ItemType::FlowerItem: return item.LayerCount() == 1 ? worth * 2 : worth / 2;  // it closes again
        case ItemType::CageItem:
            return item.ChildItem() ? std::max(worth, WorthOfGoal(item.ChildItem()->GoalType)) : worth;
        default: return worth;
    }
}

bool NeedsSpecialItem(const ItemBase& item) {
    const int type = item.ItemType;
    return type == ItemType::GnomeItem || type == ItemType::GiantGnomeItem || type == ItemType::ChainItem ||
           (type == ItemType::PiggyItem && item.LayerCount() > 1);
}

unsigned MatchColors(const ItemBase& item) {
    if (const auto* const balloon = dynamic_cast<const ColorBalloonItem*>(&item)) return 1u << int(balloon->Color());
    if (const auto* const crate = dynamic_cast<const ColorCrateItem*>(&item)) return 1u << int(crate->Color());
    const auto* const popsicle = dynamic_cast<const PopsicleItem*>(&item);
    if (!popsicle) return ~0u;
    unsigned colors = 0;
    for (int color = int(MatchType::Yellow); color <= int(MatchType::Orange); ++color)
        if (popsicle->HasPopsicleWithExecuteType(ExecutionService::GetMatchExecuteType(MatchType(color))))
            colors |= 1u << color;
    return colors;
}

void LookAtObstacle(const ItemBase& item, Spot& spot) {
    spot.obstacle = &item;
    spot.bySpecialItem = WorthOfHit(item);
    spot.byMatch = NeedsSpecialItem(item) ? 0 : spot.bySpecialItem;
    // What only special items break is worth saving them for.
    if (NeedsSpecialItem(item)) spot.bySpecialItem *= 2;
    spot.matchColors = MatchColors(item);
    spot.countsEveryCell = item.ItemType == ItemType::CanTossItem;
}

Spot Look(const Cell& cell) {
    Spot spot{.exists = cell.Exist};
    if (const FloorItem* const floor = cell.FloorItem()) spot.floor = WorthOfGoal(floor->GoalType);
    if (!cell.LogicalItem()) return spot;
    const ItemBase& item = *cell.LogicalItem()->MasterItem();
    spot.canFall = item.CanFall() && !cell.CeilItem() && !cell.LogicalItem()->IsPlaceholderItem;
    spot.layers = std::max(item.LayerCount(), 1);
    if (item.ItemType > ItemType::PlaneMachineItem) {
        LookAtObstacle(item, spot);
        return spot;
    }
    spot.byMatch = AnyCube;
    if (item.ItemType == ItemType::CubeItem) {
        spot.color = int(item.MatchType);
        if (WorthOfGoal(item.GoalType) > 0)
            spot.byMatch = CubeOfGoal;
        else if (CubeItem::IsCollectable(item.MatchType))
            spot.byMatch = CubeOfCollector;
    }
    spot.bySpecialItem = spot.byMatch;
    return spot;
}

/// Every cell below a bird, key or totem is worth as much as the item itself.
float WorthOfSinker(const ItemBase* item) {
    if (!item) return 0;
    const int type = item->ItemType;
    const bool sinks = type == ItemType::BirdItem || type == ItemType::GiantKeyItem || type == ItemType::TotemItem;
    return sinks ? WorthOfGoal(item->GoalType) : 0;
}

}  // namespace

std::vector<Spot> Spot::LookAt(const Grid& grid) {
    std::vector<Spot> spots(size_t(grid.Width * grid.Height));
    for (int x = 0; x < grid.Width; ++x) {
        float clearsTheWay = 0;
        for (int y = grid.Height - 1; y >= 0; --y) {
            const Cell& cell = *grid.Item(x, y);
            Spot& spot = spots[size_t(x * grid.Height + y)] = Look(cell);
            spot.isTarget = spot.byMatch + spot.floor >= ObstacleOfGoal || (clearsTheWay > 0 && spot.byMatch > 0);
            if (spot.byMatch > 0) spot.byMatch += clearsTheWay;
            if (spot.bySpecialItem > 0) spot.bySpecialItem += clearsTheWay;
            clearsTheWay += WorthOfSinker(cell.LogicalItemWithoutCeilItem());
        }
    }
    return spots;
}

#include "play_levels/SimplePlayer.h"

#include <set>

#include "board/Cell.h"
#include "board/Grid.h"
#include "board/LevelGoalService.h"
#include "board/LevelMoveService.h"
#include "board/MatchGroup.h"
#include "board/MatchService.h"
#include "items/CubeItem.h"
#include "items/FloorItem.h"
#include "items/obstacles/MailboxItem.h"
#include "items/specials/RocketItem.h"

namespace {

constexpr float CubeOfGoal = 1, ObstacleOfGoal = 3, ObstacleInTheWay = 0.6f, Cube = 0.05f;

bool IsWanted(const ItemBase& item) { return LevelGoalService::Instance().IsGoalAvailable(item.GoalType); }

bool IsObstacle(const ItemBase& item) { return item.ItemType > ItemType::PlaneMachineItem; }

/// Of a hit on a cell. Matches don't reach everything.
float Worth(const Cell& cell, bool bySpecialItem) {
    float worth = 0;
    const ItemBase* const item = cell.LogicalItem();
    if (item && IsObstacle(*item)) {
        const auto* const mailbox = dynamic_cast<const MailboxItem*>(item);
        const bool isClosed = item->ItemType == ItemType::GnomeItem || (item->ItemType == ItemType::PiggyItem && item->LayerCount() > 1);
        if ((mailbox && !mailbox->IsOpen()) || (isClosed && !bySpecialItem)) return 0;
        return IsWanted(*item) ? ObstacleOfGoal : ObstacleInTheWay;
    }
    if (item) worth += item->ItemType == ItemType::CubeItem && IsWanted(*item) ? CubeOfGoal : Cube;
    if (const FloorItem* const floor = cell.FloorItem(); floor && item) worth += IsWanted(*floor) ? ObstacleOfGoal : 0;
    return worth;
}

/// What the group would become is worth something by itself.
float WorthOfNewSpecialItem(size_t cubes) { return cubes >= 9 ? 12 : cubes >= 7 ? 8 : cubes >= 5 ? 4.5f : 0; }

}  // namespace

float SimplePlayer::WorthOfMatch(const Grid&, const MatchGroup& group) const {
    std::set<const Cell*> own, beside;
    for (const ItemBase* const item : group.MatchItems) own.insert(item->LogicalCell());
    float worth = WorthOfNewSpecialItem(own.size());
    for (const Cell* const cell : own) {
        worth += Worth(*cell, false);
        for (const Cell* const neighbor : cell->MatchNeighbors) {
            const ItemBase* const item = neighbor->LogicalItem();
            if (!own.contains(neighbor) && item && IsObstacle(*item) && beside.insert(neighbor).second) worth += Worth(*neighbor, false);
        }
    }
    return worth;
}

float SimplePlayer::WorthOfSpecials(const Grid& grid, const Cell& cell, const MatchGroup* combo) const {
    std::set<const ItemBase*> items{cell.LogicalItem()};
    if (combo) items = {combo->MatchItems.begin(), combo->MatchItems.end()};
    int rockets = 0, bombs = 0, magnets = 0, planes = 0;
    for (const ItemBase* const item : items) {
        switch (item->ItemType) {
            case ItemType::RocketItem: ++rockets; break;
            case ItemType::BombItem: ++bombs; break;
            case ItemType::MagnetItem: ++magnets; break;
            default: ++planes;
        }
    }

    // The two strongest act together.
    const bool isPair = items.size() > 1;
    const auto* const rocket = dynamic_cast<const RocketItem*>(cell.LogicalItem());
    const bool isLying = rocket && rocket->GetOrientation() == RocketItem::Horizontal;
    float all = 0, hit = 0, best = 0;
    for (const Cell* const other : grid.ExistingCells) {
        const float worth = Worth(*other, true);
        all += worth;
        best = std::max(best, worth);
        const int x = std::abs(other->Coordinate.x - cell.Coordinate.x), y = std::abs(other->Coordinate.y - cell.Coordinate.y);
        const bool isHit = !isPair ? (rockets ? (isLying ? y : x) == 0 : bombs && std::max(x, y) <= 1)
                           : rockets > 1 ? std::min(x, y) == 0
                           : rockets     ? std::min(x, y) <= 1
                                         : std::max(x, y) <= 3;
        if (isHit) hit += worth;
    }
    float worth = hit;
    if (magnets > 1) worth = all;
    else if (magnets) worth = isPair ? all * 0.5f : all * 0.2f;
    else if (planes) worth = best * (isPair ? 9 : 4);
    // Kept for better days, unless there are hardly any left.
    const int movesLeft = LevelMoveService::Instance().MovesLeft();
    float keeps = 0;
    for (const auto& [count, value] : {std::pair(rockets, 4.f), {bombs, 7.f}, {magnets, 9.f}, {planes, 6.f}}) keeps += float(std::min(count, 2)) * value;
    return worth - keeps * std::clamp(float(movesLeft) / 8, 0.f, 0.6f);
}

std::optional<GridPoint> SimplePlayer::ChooseMove(Grid& grid) {
    std::set<const Cell*> seen;
    std::uniform_real_distribution<float> whim(0, 1.5f);
    std::optional<GridPoint> best;
    float most = -1000;
    for (Cell* const cell : grid.ExistingCells) {
        const ItemBase* const item = cell->CurrentItem();
        if (!item || item->MatchType == MatchType::None || seen.contains(cell)) continue;
        const bool isSpecial = item->MatchType == MatchType::Special;
        const auto group = MatchService::Instance().GetMatchGroup(*cell);
        if (!group && !isSpecial) continue;
        std::vector<const Cell*> cells;
        if (group)
            for (const ItemBase* const member : group->MatchItems) cells.push_back(member->LogicalCell());
        seen.insert(cells.begin(), cells.end());
        const float worth = (isSpecial ? WorthOfSpecials(grid, *cell, group.get()) : WorthOfMatch(grid, *group)) + whim(_chance);
        if (worth <= most) continue;
        most = worth;
        // Any cell of a group will do.
        best = cells.empty() || isSpecial ? cell->Coordinate : cells[std::uniform_int_distribution<size_t>(0, cells.size() - 1)(_chance)]->Coordinate;
    }
    return best;
}

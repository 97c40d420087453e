#include "play_levels/SimplePlayer.h"

#include <set>

#include "board/goals/LevelMoveService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "items/specials/RocketItem.h"
#include "level/strategies/LevelStrategyService.h"
#include "play_levels/Spot.h"

namespace {

constexpr float NextMove = 0.6f;  // weight of the next move relative to this one

/// The board as it is, or as it will be after a match.
class View {
public:
    explicit View(const Grid& grid) : _width(grid.Width), _height(grid.Height), _spots(Spot::LookAt(grid)) {}

    const Spot& At(GridPoint cell) const { return _spots[size_t(cell.x * _height + cell.y)]; }

    std::vector<std::vector<int>> Groups() const {
        std::vector<std::vector<int>> groups;
        std::vector<bool> seen(_spots.size());
        for (int start = 0; start < int(_spots.size()); ++start) {
            if (_spots[size_t(start)].color == 0 || seen[size_t(start)]) continue;
            std::vector<int> group{start};
            seen[size_t(start)] = true;
            for (size_t i = 0; i < group.size(); ++i)
                ForNeighbors(group[i], [&](int other) {
                    if (seen[size_t(other)] || _spots[size_t(other)].color != _spots[size_t(start)].color) return;
                    seen[size_t(other)] = true;
                    group.push_back(other);
                });
            if (group.size() > 1) groups.push_back(std::move(group));
        }
        return groups;
    }

    float WorthOfMatch(const std::vector<int>& group) const {
        const size_t size = group.size();
        float worth = size >= 9 ? 12 : size >= 7 ? 8 : size >= 5 ? 4.5f : 0;  // of the special item
        if (!LevelStrategyService::Instance().CanCreateSpecialItems()) worth = 0;
        for (const int spot : group) worth += _spots[size_t(spot)].byMatch + _spots[size_t(spot)].floor;
        for (const int spot : ObstaclesHitBy(group)) worth += _spots[size_t(spot)].byMatch;
        return worth;
    }

    /// New cubes near an obstacle may match beside it.
    float WorthOfNearness(const std::vector<int>& group) const {
        int nearest = _width + _height;
        for (int obstacle = 0; obstacle < int(_spots.size()); ++obstacle) {
            if (!_spots[size_t(obstacle)].isTarget) continue;
            const GridPoint to = PointOf(obstacle);
            for (const int spot : group)
                nearest = std::min(nearest, std::abs(PointOf(spot).x - to.x) + std::abs(PointOf(spot).y - to.y));
        }
        return 3 / float(1 + nearest);
    }

    View After(const std::vector<int>& group) const {
        View next = *this;
        for (const int spot : ObstaclesHitBy(group))
            if (Spot& hit = next._spots[size_t(spot)]; --hit.layers < 1) Empty(hit);
        for (const int spot : group) Empty(next._spots[size_t(spot)]);
        for (int x = 0; x < _width; ++x) next.Fall(x);
        return next;
    }

    GridPoint PointOf(int spot) const { return {spot / _height, spot % _height}; }

private:
    template <class Call> void ForNeighbors(int spot, const Call& call) const {
        const auto [x, y] = PointOf(spot);
        if (y + 1 < _height) call(spot + 1);
        if (y > 0) call(spot - 1);
        if (x + 1 < _width) call(spot + _height);
        if (x > 0) call(spot - _height);
    }
    /// One spot for each hit: a large obstacle takes one, however many cubes touch it, unless it counts by cells.
    std::vector<int> ObstaclesHitBy(const std::vector<int>& group) const {
        const int color = _spots[size_t(group.front())].color;
        std::vector<int> hits;
        for (const int spot : group)
            ForNeighbors(spot, [&](int other) {
                const Spot& obstacle = _spots[size_t(other)];
                if (!obstacle.TakesMatchOf(color)) return;
                const auto isSame = [&](int hit) { return _spots[size_t(hit)].obstacle == obstacle.obstacle; };
                if (obstacle.countsEveryCell || std::ranges::none_of(hits, isSame)) hits.push_back(other);
            });
        return hits;
    }
    static void Empty(Spot& spot) { spot = {.exists = spot.exists, .floor = spot.floor}; }

    /// What comes in from above is not known yet.
    void Fall(int x) {
        int free = 0;
        for (int y = 0; y < _height; ++y) {
            Spot& spot = _spots[size_t(x * _height + y)];
            if (!spot.exists || (spot.layers == 0 && spot.color == 0)) continue;
            if (!spot.canFall) {
                free = y + 1;
                continue;
            }
            while (!_spots[size_t(x * _height + free)].exists) ++free;
            if (free != y) {
                Spot& below = _spots[size_t(x * _height + free)];
                std::swap(below, spot);
                std::swap(below.floor, spot.floor);
            }
            ++free;
        }
    }

    int _width, _height;
    std::vector<Spot> _spots;
};

/// Of a special item, or of all that touch. Patience, from 0 to 1, saves them for a better moment.
float WorthOfSpecialItems(const View& view, const Cell& cell, const MatchGroup* combo, float patience) {
    std::vector<ItemBase*> items{cell.LogicalItem()};
    if (combo) items = combo->MatchItems;
    int rockets = 0, bombs = 0, magnets = 0, planes = 0;
    for (const ItemBase* const item : items) {
        switch (item->ItemType) {
            case ItemType::RocketItem: ++rockets; break;
            case ItemType::BombItem: ++bombs; break;
            case ItemType::MagnetItem: ++magnets; break;
            default: ++planes;
        }
    }

    const bool isPair = items.size() > 1;
    const auto* const rocket = dynamic_cast<const RocketItem*>(cell.LogicalItem());
    const bool isLying = rocket && rocket->GetOrientation() == RocketItem::Horizontal;
    float all = 0, hit = 0, best = 0;
    std::set<const ItemBase*> countedInAll, countedInHit;
    for (const Cell* const other : cell.Grid.ExistingCells) {
        const Spot& spot = view.At(other->Coordinate);
        const auto isNew = [&](auto& counted) {
            return !spot.obstacle || counted.insert(spot.obstacle).second || spot.countsEveryCell;
        };
        const float worth = spot.bySpecialItem + (other->LogicalItem() ? spot.floor : 0);
        if (isNew(countedInAll)) all += worth;
        best = std::max(best, worth);
        const int x = std::abs(other->Coordinate.x - cell.Coordinate.x),
                  y = std::abs(other->Coordinate.y - cell.Coordinate.y);
        const bool isHit = !isPair       ? (rockets ? (isLying ? y : x) == 0 : bombs && std::max(x, y) <= 1)
                           : rockets > 1 ? std::min(x, y) == 0
                           : rockets     ? std::min(x, y) <= 1
                                         : std::max(x, y) <= 3;
        if (isHit && isNew(countedInHit)) hit += worth;
    }
    float worth = hit;
    if (magnets > 1)
        worth = all;
    else if (magnets)
        worth = all * (isPair ? 0.5f : 0.2f);
    else if (planes)
        worth = best * (isPair ? 9 : 4);

    // Special items are saved for later, unless few moves are left.
    float keeps = 0;
    for (const auto& [count, value] : {std::pair(rockets, 4.f), {bombs, 7.f}, {magnets, 9.f}, {planes, 6.f}})
        keeps += float(std::min(count, 2)) * value;
    return worth - patience * keeps * std::clamp(float(LevelMoveService::Instance().MovesLeft()) / 8, 0.f, 0.6f);
}

}  // namespace

std::optional<GridPoint> SimplePlayer::ChooseMove(const Grid& grid) {
    std::uniform_real_distribution<float> whim(0, 1.5f);
    std::optional<GridPoint> best;
    float most = 0;
    std::bernoulli_distribution overlooks(0.5 * (1 - double(_experience)));
    const auto offer = [&](GridPoint cell, float worth) {
        if (best && _experience < 1 && overlooks(_chance)) return;
        worth += whim(_chance);
        if (best && worth <= most) return;
        most = worth;
        best = cell;
    };

    const View view(grid);
    for (const auto& group : view.Groups()) {
        float next = 0;
        const View after = view.After(group);
        for (const auto& other : after.Groups()) next = std::max(next, after.WorthOfMatch(other));
        const size_t any = std::uniform_int_distribution<size_t>(0, group.size() - 1)(_chance);
        offer(view.PointOf(group[any]),
              view.WorthOfMatch(group) + view.WorthOfNearness(group) + next * NextMove * _experience);
    }
    for (Cell* const cell : grid.ExistingCells) {
        const ItemBase* const item = cell->CurrentItem();
        if (item && item->MatchType == MatchType::Special)
            offer(cell->Coordinate,
                  WorthOfSpecialItems(view, *cell, MatchService::Instance().GetMatchGroup(*cell).get(), _experience));
    }
    return best;
}

/*
 * Files wall parts by colour and then by order, so parts that share both form one wall. Lookups go
 * through the same two keys.
 */
#include "board/obstacles/WallItemControllerService.h"

#include "board/grid/Cell.h"
#include "items/obstacles/collectors/WallItem.h"

void WallItemControllerService::Register(WallItem& part) {
    WallGroup& wall = _wallItems[part.CollectedMatchType()][part.Order()];
    const Vec2 place = part.Object()->Position().XY();
    // The first part sets the bounds; joining it to a default rectangle could stretch them to a
    // place without parts.
    wall.Bounds = wall.WallItems.empty() ? Rect{place, place} : wall.Bounds.Joined({place, place});
    wall.WallItems.push_back(&part);
    if (const Cell* const cell = part.LogicalCell()) wall.TopPosition = std::max(wall.TopPosition, cell->Coordinate.y);
    // The wall's first part carries the bomb, which is placed anew as each part widens the bounds.
    wall.WallItems.front()->UpdateBomb(Vec3(wall.Bounds.Center()), wall.TopPosition);
}

void WallItemControllerService::Unregister(const WallItem& part) {
    const auto color = _wallItems.find(part.CollectedMatchType());
    if (color == _wallItems.end()) return;
    color->second.erase(part.Order());
    // An empty colour entry would make `CanBeCollected` true while `GetActiveItem` returns null.
    if (color->second.empty()) _wallItems.erase(color);
}

ICollectorItem* WallItemControllerService::GetActiveItem(MatchType color) const {
    const auto walls = _wallItems.find(color);
    if (walls == _wallItems.end()) return nullptr;
    WallItem* last = nullptr;
    for (const auto& [order, wall] : walls->second) {
        last = wall.WallItems.front();
        if (last->IsAvailable()) break;
    }
    return last;
}

std::vector<WallItem*> WallItemControllerService::GetWallItems(const WallItem& part) const {
    const auto color = _wallItems.find(part.CollectedMatchType());
    if (color == _wallItems.end()) return {};
    const auto wall = color->second.find(part.Order());
    return wall == color->second.end() ? std::vector<WallItem*>() : wall->second.WallItems;
}

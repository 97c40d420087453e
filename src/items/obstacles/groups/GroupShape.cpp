#include "items/obstacles/groups/GroupShape.h"

#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "protocol/level/LevelData.pb.h"

GroupShape::GroupShape(const ItemBase& item, int groupId)
    : _coordinate(item.PhysicalCell()->Coordinate), _itemType(item.ItemType), _groupId(groupId) {}

bool GroupShape::Continues(Direction direction) const {
    const Level& level = Level::Instance();
    const GridPoint neighbor = _coordinate + DirectionExtensions::GridVector(direction);
    if (!level.Grid->CellExist(neighbor)) return false;
    return std::ranges::any_of(level.Data->columndata(neighbor.x).celldata(neighbor.y).itemdata(),
                               [this](const Data::Level::ItemData& record) {
                                   return record.itemtype() == _itemType && record.itemgroupid() == _groupId;
                               });
}

GroupShape::Quarter GroupShape::GetQuarter(int index) const {
    using enum Direction;
    constexpr Direction Diagonals[] = {UpLeft, UpRight, DownRight, DownLeft};
    const bool isRight = index == 1 || index == 2, isLower = index >= 2;
    return {isRight, isLower, Continues(isRight ? Right : Left), Continues(isLower ? Down : Up),
            Continues(Diagonals[index])};
}

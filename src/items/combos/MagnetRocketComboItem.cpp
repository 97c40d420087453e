/*
 * Makes the rays of a magnet leave rockets, whose orientation is chosen when the ray is created.
 * It walks the grid itself instead of using the base class's CreateTrails, so that the
 * orientations alternate by position on the board.
 */
#include "items/combos/MagnetRocketComboItem.h"

#include "app/random/RandomService.h"
#include "board/grid/Grid.h"
#include "items/specials/RocketItem.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(MagnetRocketComboItem);

class MagnetRocketComboItem::MagnetRocketComboTrail final : public ComboItemTrail {
public:
    using ComboItemTrail::ComboItemTrail;
    int Orientation = RocketItem::Vertical;  // rays for cubes that arrive late keep this default

private:
    Data::Level::ItemData ItemToMake() const override {
        Data::Level::ItemData record;
        record.set_itemtype(ItemType::RocketItem);
        record.set_orientation(Orientation);
        return record;
    }
};

std::unique_ptr<MagnetItem::Trail> MagnetRocketComboItem::MakeTrail(MeshRenderer& ray, Cell& cell) {
    return std::make_unique<MagnetRocketComboTrail>(*this, ray, cell, 0);
}

void MagnetRocketComboItem::CreateTrails() {
    // Only whether it is odd or even matters. Starting at 1, the rays get 1, 0, 1, 0 from the
    // highest row down and from left to right; skipped cells do not use up a turn.
    int orientation = RandomService::Instance().Random(0, 2);
    const Grid& grid = LogicalCell()->Grid;
    for (int y = grid.Height - 1; y >= 0; --y) {
        for (int x = 0; x < grid.Width; ++x) {
            Cell& cell = *grid.Item(x, y);
            if (!cell.Exist || cell.Reserved) continue;
            const bool isMergedCell = std::find(ComboCells().begin(), ComboCells().end(), &cell) != ComboCells().end();
            const bool isCube = IsCubeToPull(cell);
            if (!isCube && !isMergedCell) continue;
            // The cast relies on MakeTrail creating this type of trail.
            auto& trail = static_cast<MagnetRocketComboTrail&>(AddTrail(cell));
            // A merged cell that also holds a cube to pull counts as a cube, so it gets one ray
            // and not two.
            trail.IsCellTarget = !isCube;
            trail.Orientation = orientation++ % 2;
        }
    }
}

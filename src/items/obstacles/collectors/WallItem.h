#pragma once

#include "app/NotBuiltYet.h"
#include "items/ItemBase.h"
#include "items/obstacles/collectors/ICollectorItem.h"

/// One cell's part of a wall that collects cubes of its colour, then blows up.
class WallItem : public ItemBase, public ICollectorItem {
public:
    static void Describe(Description<WallItem>& d) {
        d.Base<ItemBase>();
        NOT_BUILT_YET("walls");
    }
    /// On the first part of a wall: where its dynamite hangs.
    void UpdateBomb(Vec3 position, int topPosition) {}
};

#pragma once

#include <map>
#include <vector>

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "board/obstacles/ItemControllerService.h"

class ICollectorItem;
class WallItem;

/// Knows the walls of each colour in the order in which they fill up. A wall is a group of parts.
class WallItemControllerService final : public ItemControllerService, public GamePlayScoped<WallItemControllerService> {
public:
    WallItemControllerService() { RegisterWithGameManager(); }

    /// Call once the part is in its cell.
    void Register(WallItem& part);
    /// Unregisters the whole wall that the part belongs to.
    void Unregister(const WallItem& part);
    bool CanBeCollected(MatchType color) const { return _wallItems.contains(color); }
    /// Returns the first wall that still takes cubes, or else the last. Never null for a collectable colour.
    ICollectorItem* GetActiveItem(MatchType color) const;
    std::vector<WallItem*> GetWallItems(const WallItem& part) const;

    int GetUpdateOrder() const override { return ItemControllerServiceManager::WallItemControllerServiceOrder; }
    void Update() override {}
    void Reset() override { _wallItems.clear(); }

private:
    struct WallGroup {
        std::vector<WallItem*> WallItems;
        Rect Bounds;          // of the parts' world positions
        int TopPosition = 0;  // their highest row
    };
    std::map<MatchType, std::map<int, WallGroup>> _wallItems;  // by colour, then order
};

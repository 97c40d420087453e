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

    /// When the part stands in its cell.
    void Register(WallItem& part);
    /// The whole wall of that part.
    void Unregister(const WallItem& part);
    bool CanBeCollected(MatchType color) const { return _wallItems.contains(color); }
    /// The first that still takes cubes, else the last one; never none for a colour that can be collected.
    ICollectorItem* GetActiveItem(MatchType color) const;
    std::vector<WallItem*> GetWallItems(const WallItem& part) const;

    int GetUpdateOrder() const override { return ItemControllerServiceManager::WallItemControllerServiceOrder; }
    void Update() override {}
    void Reset() override { _wallItems.clear(); }

private:
    struct WallGroup {
        std::vector<WallItem*> WallItems;
        Rect Bounds;          // of the parts' places in the world
        int TopPosition = 0;  // their highest row
    };
    std::map<MatchType, std::map<int, WallGroup>> _wallItems;  // by colour, then order
};

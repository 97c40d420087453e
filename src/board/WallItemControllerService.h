#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "board/MatchType.h"

class ICollectorItem;

/// Knows the walls of each colour.
class WallItemControllerService final : public GamePlayScoped<WallItemControllerService> {
public:
    bool CanBeCollected(MatchType) const { NOT_BUILT_YET("cubes that fly into walls"); return false; }
    /// The first that still takes cubes, else the last one; never none for a colour that can be collected.
    ICollectorItem* GetActiveItem(MatchType) const { return nullptr; }
};

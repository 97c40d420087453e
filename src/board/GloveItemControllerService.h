#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "board/MatchType.h"

class ICollectorItem;

/// Knows the gloves of each colour.
class GloveItemControllerService final : public GamePlayScoped<GloveItemControllerService> {
public:
    bool CanBeCollected(MatchType) const { NOT_BUILT_YET("cubes that fly into gloves"); return false; }
    /// The first that still takes cubes, else the last one; never none for a colour that can be collected.
    ICollectorItem* GetActiveItem(MatchType) const { return nullptr; }
};

#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

class ItemGroupManager;

/// Makes cubes of some colours likelier for some players.
class CubeRatioAbTestService final : public ApplicationScoped<CubeRatioAbTestService> {
public:
    void TryChangeItemGroupsRatio(int levelNo, ItemGroupManager& itemGroups) { NOT_BUILT_YET("cube-ratio A/B test"); }
    void ClearRatioType() {}
    int ActiveThreshold() const { return 0; }
};

#pragma once

#include "items/specials/SpecialItem.h"

/// Pulls all cubes of its colour.
class MagnetItem : public SpecialItem {
public:
    static void Describe(Description<MagnetItem>& d) { d.Base<SpecialItem>(); }
    ::MatchType TargetMatchType() const { NOT_BUILT_YET("magnets"); return ::MatchType::Yellow; }
};

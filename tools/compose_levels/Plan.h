#pragma once

#include <map>
#include <vector>

#include "compose_levels/Cast.h"

/// What one composed level is made of.
struct Plan {
    const Layout* layout = nullptr;
    const ItemKind* star = nullptr;
    /// In the order in which to try them, should one turn out unplayable. No other level has any of these casts on
    /// this layout.
    std::vector<Cast> casts;

    /// Levels 1 to 50 and those that introduce an item are drawn by hand.
    static bool IsComposed(int levelNo);
    /// Plans all composed levels, by number. The same layouts always give the same plans; the plans point into them.
    static std::map<int, Plan> ForAllLevels(const std::vector<Layout>& layouts, int lastLevel);
};

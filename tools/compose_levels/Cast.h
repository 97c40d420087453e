#pragma once

#include <map>
#include <optional>
#include <vector>

#include "compose_levels/Dice.h"
#include "compose_levels/Layout.h"
#include "level_text/ItemKinds.h"

/// The item kinds that fill the roles of a layout in one level. Roles without a kind become plain cubes.
struct Cast {
    std::map<Role, const ItemKind*> kinds;

    /// Chooses among the kinds that players know at this level. With a `star`, that kind gets one of the main roles;
    /// nullopt when the layout has none for it.
    static std::optional<Cast> Choose(const Layout& layout, int levelNo, const ItemKind* star, Dice& dice);

    /// Each kind once, with those that the cast brings along: the birds of a bird house, the balloons of a cannon.
    std::vector<const ItemKind*> Obstacles() const;

    auto operator<=>(const Cast&) const = default;
};

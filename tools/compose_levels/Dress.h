#pragma once

#include <string>

#include "compose_levels/Cast.h"

/// Turns a layout and its cast into the text of a level.
struct Dress {
    static constexpr int MaxPressure = 8;

    const Layout* layout = nullptr;
    Cast cast;
    /// `Difficulty::Mark`.
    int mark = 0;
    /// From 0 to `MaxPressure`: more layers, more colours and larger goals. The look stays the same.
    int pressure = 0;
    /// Decides the colours, the patterns and which way an asymmetric layout faces.
    uint32_t seed = 0;

    std::string Write(int moves) const;
};

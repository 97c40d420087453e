#pragma once

#include <cstdint>
#include <string>

class Grid;

/// Checks the invariants of the board in a running level: of a resting one, unless the function says otherwise.
class BoardAudit {
public:
    /// Returns one line per fault, or an empty string: locks still held, dead items in cells, spawned items that are in
    /// no cell, and empty cells that something could fall into.
    static std::string FindFaults(const Grid& grid);
    /// Call it in any frame. Returns the first item that falls through another one of its column, or an empty string.
    static std::string FindOvertaking(const Grid& grid);
    /// Call some seconds later. Returns the effects and other pooled objects that were never recycled.
    static std::string FindLeftEffects(const Grid& grid);

    /// Hashes all state that affects play.
    static uint64_t Checksum(const Grid& grid);
};

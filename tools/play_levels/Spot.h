#pragma once

#include <vector>

class Grid;
class ItemBase;

/// What the simple player sees of a cell, and what it thinks a hit there is worth. A cube of a goal is worth 1.
struct Spot {
    /// Column by column, from the bottom.
    static std::vector<Spot> LookAt(const Grid& grid);

    bool TakesMatchOf(int cubeColor) const { return obstacle && byMatch > 0 && (matchColors >> cubeColor & 1); }

    bool exists = false, canFall = false;
    int layers = 0, color = 0;             // the colour of a cube, else 0
    float byMatch = 0, bySpecialItem = 0;  // what a hit on the item is worth
    float floor = 0;                       // and on what lies below it

    const ItemBase* obstacle = nullptr;  // the same for all cells of a large one
    unsigned matchColors = ~0u;          // a bit for each colour whose matches harm the obstacle
    bool countsEveryCell = false;        // a wave hits it once for every cell that it touches
    bool isTarget = false;               // a goal waits for matches here or nearby
};

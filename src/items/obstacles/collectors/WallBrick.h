#pragma once

/// The picture of one cell of a wall. There are two kinds of vertical edge, and each brick is chosen at random among
/// those that fit the edge of its left neighbour.
struct WallBrick {
    int spriteIndex = 0;  // into the wall's resources
    bool isFlipped = false;

    static WallBrick RandomLeftCorner();
    static WallBrick RandomMiddle(WallBrick leftNeighbor);
    static WallBrick RandomRightCorner(WallBrick leftNeighbor);

    bool IsJointFlipNeeded() const;
};

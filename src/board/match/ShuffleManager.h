#pragma once

#include <utility>
#include <vector>

#include "app/levels/MatchType.h"
#include "app/util/Direction.h"
#include "engine/animation/Tween.h"

class Cell;
class CubeItem;

/// Redistributes the resting cubes over their cells, reserving two neighbouring cells for cubes of one colour so that a
/// match is possible. Other items stay where they are.
class ShuffleManager {
public:
    static constexpr float ShuffleDelay = 0.3f;
    static constexpr float AnimationDuration = 0.9f;
    static constexpr float SortingUpdateTime = 0.5f;
    static constexpr float MatchTypeUpdateTime = 0.45f;
    static constexpr float MatchTypeUpdateTimeOffset = -0.1f;
    static constexpr float EaseOvershoot = 1.2f;

    /// Returns false and changes nothing if no two cubes are adjacent.
    bool TryShuffle(bool animated);
    /// True if two resting cubes are adjacent.
    static bool CanShuffle();
    /// Completes a running shuffle.
    void Stop();

private:
    struct Deal {
        CubeItem* cube;
        Cell* target;
        MatchType newColor;  // `None` keeps the cube's colour
    };
    std::pair<Cell*, Cell*> GetMatchCellTuple(const std::vector<Cell*>& cells);
    void ShuffleInstant(const std::vector<Deal>& deals);
    void ShuffleAnimated(const std::vector<Deal>& deals);
    void PlaySwapAnimation(const Deal& deal);

    Sequence _shuffleSequence;
    bool _shouldLogNoAvailableMatchState = true;
    std::vector<Direction> _matchNeighborDirections{DirectionExtensions::OrthogonalDirections.begin(),
                                                    DirectionExtensions::OrthogonalDirections.end()};
};

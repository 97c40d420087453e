#pragma once

#include <memory>

#include "app/scopes/ServiceScope.h"
#include "engine/animation/Tween.h"

class Cell;
class CubeItem;
class CubeMatchGroup;

/// Merges a group of five or more cubes into one special item on the tapped cell. Meanwhile no tap counts and no move
/// ends.
class SpecialItemService final : public LevelSessionScoped<SpecialItemService> {
public:
    static constexpr int MinimumComboSize = 5;
    static constexpr int RocketMatchSize = 5;
    static constexpr int BombMatchSize = 7;
    static constexpr int MagnetMatchSize = 9;

    /// The cubes must have been removed from the board but still be visible.
    void CreateSpecialItem(std::shared_ptr<CubeMatchGroup> matchGroup, Cell& clickedCell);
    void Destroy() override;

private:
    void GenerateSpecialItemAnimationTween(CubeItem& cube, const Cell& clickedCell);
    static void OnCollectAnimationEnded(CubeMatchGroup& matchGroup, Cell& clickedCell);

    Sequence _animationSequence;
    std::shared_ptr<CubeMatchGroup> _merging;  // its cubes are destroyed if the merge is interrupted
};

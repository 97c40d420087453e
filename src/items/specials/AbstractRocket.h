#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/util/Direction.h"
#include "app/util/LockHolds.h"
#include "board/match/ExecuteBy.h"
#include "engine/core/Ref.h"
#include "engine/util/Math.h"

class Cell;
class ItemBase;
class RocketSubItem;

/// One half of a rocket in flight, which hits everything on its way off the screen. Both halves share one wave and a
/// group of locks: nothing falls in the cells that they have passed until both have left the board.
class AbstractRocket {
public:
    static constexpr float HitOffset = 0.3f;   // cells ahead of the body
    static constexpr float RocketSpeed = 14;   // cells a second
    static constexpr float TrailFadeTime = 1;  // seconds that it lives on beyond the screen's edge
    static constexpr float BombRocketComboTrailDelay = 0.09f;

    virtual ~AbstractRocket() = default;

    virtual void Initialize(Vec3 startPosition, const ExecuteBy& executeBy, ::Direction direction,
                            std::shared_ptr<LockCounterGroup> lockCounterGroup, bool forceFloor);
    /// Advances one frame. Returns true when it has finished.
    virtual bool UpdatePosition();
    /// Recycles its body.
    void Remove();

protected:
    /// A new cell has been reached.
    virtual void DoCellOperation(Cell& cell) {}
    void UpdateLocks(bool locked);
    float Height() const;  // of the body, in the grid's container

    std::optional<::ExecuteBy> _executeBy;
    ::Direction _direction = ::Direction::None;
    bool _forceExplodeFloorItems = false;

private:
    Ref<RocketSubItem> _subItem;
    GridPoint _lastHitCoordinate, _gridTargetCoordinate, _screenTargetCoordinate;
    bool _reachedToEdge = false, _trailStarted = false, _isLocked = false;
    double _trailStartTime = 0, _trailStopTime = 0;
    std::shared_ptr<LockCounterGroup> _lockGroup;
    LockHolds _boardLocks;
};

/// Hits cell by cell.
class HorizontalRocket final : public AbstractRocket {
protected:
    void DoCellOperation(Cell& cell) override;
};

/// Hits items where they are drawn: also those that fall into its column.
class VerticalRocket final : public AbstractRocket {
public:
    static constexpr float RocketHitTolerance = 0.0001f;
    static constexpr float VerticalEffectOffset = 0.7f;

    void Initialize(Vec3 startPosition, const ExecuteBy& executeBy, ::Direction direction,
                    std::shared_ptr<LockCounterGroup> lockCounterGroup, bool forceFloor) override;
    bool UpdatePosition() override;

private:
    void HitWindow(float bottom, float top);
    bool Remember(const ItemBase& item);

    Cell* _startCell = nullptr;
    std::vector<std::pair<const ItemBase*, uint32_t>> _alreadyHitItems;  // with their instance ids
    float _last = 0;                                                     // the end of the window at the last frame
    float _offset = 0;
    float _topCoordinate = 0;
};

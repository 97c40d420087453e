#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/util/Math.h"

class Cell;
class GiantItem;
class ItemBase;
class SceneObject;

/// Moves one item down its column. `FallTo` gives the item its new logical cell at once; its position follows frame by
/// frame.
class ItemFall {
public:
    enum class FallState { Idle, Started, Paused, Falling, Completed };
    static constexpr float Tolerance = 0.001f;
    static constexpr float TotalTimeBeforeFall = 0.02f;

    explicit ItemFall(ItemBase& item);
    virtual ~ItemFall() = default;

    void FallTo(Cell& target);
    /// Advances one frame. Returns true while the item is moving or about to move.
    bool UpdateFall();
    virtual bool CanFall(Cell& target);
    bool IsFalling() const { return _state != FallState::Idle; }
    /// True until the next frame, which ends the fall.
    bool HasLanded() const { return _state == FallState::Completed; }
    /// Stops a falling item in the cell that it is passing; the items behind it are reassigned.
    void StopFallAndStickToCell();

    /// The position before the latest step.
    Vec3 LastLocalPosition;
    /// The next item below in the column; kept by the grid.
    Ref<SceneObject> ItemBelow;

    Event<> OnFallStarted;
    Event<float> OnFallEnded;   // passes the impact speed
    Event<float> OnHitFromTop;  // passes the speed of the item that landed on this one

protected:
    ItemBase& _itemBase;

private:
    void Fall();
    void StartOnFallAnimation();
    void StartOnFallEndedAnimation();
    void CheckPauseState();

    float _currentSpeed = 0;  // cells a second
    FallState _state = FallState::Idle;
    float _waitedTimeBeforeFall = 0;
    bool _fallAnimation = false;
    float _limitSpeed, _initialSpeed, _acceleration;
};

/// A giant falls only when every cell below all of its columns is empty.
class GiantItemFall final : public ItemFall {
public:
    explicit GiantItemFall(GiantItem& item);
    bool CanFall(Cell& target) override;

private:
    GiantItem& _giantItem;
};

/// The other cells of a giant never fall by themselves.
class PlaceholderItemFall final : public ItemFall {
public:
    using ItemFall::ItemFall;
    bool CanFall(Cell&) override { return false; }
};

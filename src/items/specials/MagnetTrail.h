#pragma once

#include "engine/render/SpriteRenderer.h"
#include "items/specials/MagnetItem.h"

/// A ray from a magnet to an item, or to a cell. It grows, holds what it reaches, and dissolves.
class MagnetItem::Trail {
public:
    Trail(MagnetItem& magnet, MeshRenderer& ray, Cell& target, int selectionOrder);
    virtual ~Trail() = default;

    Cell* TargetCell;
    Ref<ItemBase> TargetItem;
    uint32_t TargetItemInstanceId;
    bool IsCellTarget;
    double StartTime = 0;
    float OrderScore;  // the highest starts first: resting items before falling ones, then the farthest

    /// Advances one frame, and sets `isAnyFlying` if the ray is still on its way. Returns true if it has lost its
    /// target and must be dropped.
    bool Update(bool& isAnyFlying);
    bool IsRayReached() const { return _rayReached; }
    /// Releases the fall lock that the ray holds on the cell it has reached.
    void UnlockCell();
    void Remove();
    /// True unless the target has left the board or been reused as another item.
    bool IsTargetThere() const;

protected:
    /// True if a ceil item covers the target and blocks the ray.
    virtual bool CheckCeilItemState() const;
    virtual void PlaySpecializedEffects();

    MagnetItem& _magnet;
    bool _rayReached = false;

private:
    Vec2 EndPosition() const;
    void OnArrive();
    void Reposition(Vec2 delta, float length);
    void Dissolve(float share);

    Ref<MeshRenderer> _ray;
    Ref<SpriteRenderer> _glow, _tip;
    Vec2 _targetCellPosition;  // in the world
    float _length = 0, _secondsReached = 0, _width = 1;
    const float _rayWidth;
    LockHold _cellHold;
};

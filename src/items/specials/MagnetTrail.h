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
    float OrderScore;  // the highest starts first: what stands before what falls, the farthest first

    /// One frame; true when it has lost its target and must be dropped.
    bool Update(bool& haveAllReached);
    bool IsRayReached() const { return _rayReached; }
    /// Nothing may fall into or out of the cell that it has reached.
    void UnlockCell();
    void Remove();
    /// The target has neither left the board nor come back from its pool as another item.
    bool IsTargetThere() const;

protected:
    /// Something lies over the target and keeps the ray off.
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
    Cell* _lockedCell = nullptr;
};

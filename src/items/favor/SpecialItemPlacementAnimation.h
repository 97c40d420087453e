#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "engine/core/SceneObject.h"

class Cell;
class SpecialItem;

/// The flight of one special item from the presenter's tray, in a high arc, onto its cell.
class SpecialItemPlacementAnimation {
public:
    /// `index` is the item's place in the order of throwing.
    SpecialItemPlacementAnimation(SpecialItem& item, Cell& target, int index);

    /// Call once a frame. Returns true when the item has arrived; the caller then puts it into the cell.
    bool Update();

private:
    void MeasurePath();
    void StartMovement();
    void ShowAt(float distance);

    Ref<SpecialItem> _item;
    Cell* _targetCell;
    SteppedBezierCurve _path;  // in the grid's coordinates
    float _totalPathLength = 0, _topPointLength = 0;
    double _startTime;
    float _initialScale = 1, _initialRotation = 0;
    bool _isMovementStarted = false;
    Ref<SceneObject> _glow;
};

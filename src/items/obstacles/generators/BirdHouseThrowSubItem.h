#pragma once

#include "app/NotBuiltYet.h"
#include "app/pool/Pooling.h"

class Cell;

/// A bird that has left its house, on its way to a cell.
class BirdHouseThrowSubItem : public Component, public IPoolable {
public:
    static void Describe(Description<BirdHouseThrowSubItem>&) { NOT_BUILT_YET("birds that fly out of their house"); }
    void Initialize(Vec3 startPosition, Cell& targetCell, int sortingOffset) { _targetCell = &targetCell; }
    void UpdatePosition(float delta) {}
    Cell* TargetCell() const { return _targetCell; }
    SceneObject* PooledObject() const override { return Object(); }

private:
    Cell* _targetCell = nullptr;
};

#pragma once

#include "app/pool/Pooling.h"

/// An airplane or a missile: flies over the board, is in no cell and takes no hits. The plane machine service flies it.
class PlaneAbstractSubItem : public Component, public IPoolable {
public:
    static void Describe(Description<PlaneAbstractSubItem>&) {}

    /// One frame; true when it is done and must be removed.
    virtual bool UpdatePosition() = 0;
    virtual void Remove() = 0;

    SceneObject* PooledObject() const override { return Object(); }
};

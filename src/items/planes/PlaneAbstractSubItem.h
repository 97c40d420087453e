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

protected:
    static constexpr float ShadowDropHeight = -1.25f;  // below what flies high
    /// Degrees by which what was drawn heading up and to the left must be turned.
    static float Heading(Vec3 direction) { return std::atan2(direction.y, direction.x) * 180 / Pi - 135; }
};

#pragma once

#include "app/pool/Pooling.h"

/// An airplane or a missile: flies over the board, is in no cell and takes no hits. The plane machine service flies it.
class PlaneAbstractSubItem : public Component, public IPoolable {
public:
    static void Describe(Description<PlaneAbstractSubItem>&) {}

    /// Advances one frame. Returns true when it has finished and must be removed.
    virtual bool UpdatePosition() = 0;
    virtual void Remove() = 0;

    SceneObject* PooledObject() const override { return Object(); }

protected:
    static constexpr float ShadowDropHeight = -1.25f;  // shadow offset at full height
    /// Returns the rotation in degrees for a sprite that was drawn pointing up and to the left.
    static float Heading(Vec3 direction) { return std::atan2(direction.y, direction.x) * 180 / Pi - 135; }
};

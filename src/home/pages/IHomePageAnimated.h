#pragma once

#include "app/util/Direction.h"
#include "engine/animation/Tween.h"

/// A part of the home scene's frame that can slide out of the screen and back to its place.
class IHomePageAnimated {
public:
    virtual ~IHomePageAnimated() = default;

    virtual Vec3 GetTargetPosition() const = 0;  // at rest, in the world
    virtual Vec2 GetBoundingBox() const = 0;
    virtual SceneObject* GetTransform() const = 0;

    void Show() const;
    Tween Show(float duration) const;
    /// Up, right, down or left.
    void Hide(Direction direction) const;
    Tween Hide(Direction direction, float duration) const;
    Vec3 GetHidePosition(Direction direction) const;
    /// Neither hidden nor sliding.
    bool IsAtRest() const;

protected:
    virtual Tween SlideTo(Vec3 position, float duration) const;
};

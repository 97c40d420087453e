#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"
#include "home/pages/IHomePageAnimated.h"

/// A column of running events beside the episode page.
class EventDisplayPanel final : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<EventDisplayPanel>&) {}
    void Initialize() { NOT_BUILT_YET("displays of live events"); }

    Vec3 GetTargetPosition() const override { return {}; }
    Vec2 GetBoundingBox() const override { return {}; }
    SceneObject* GetTransform() const override { return Object(); }
};

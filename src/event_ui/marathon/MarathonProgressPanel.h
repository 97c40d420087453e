#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"
#include "home/pages/IHomePageAnimated.h"

/// How far the player is in the running marathon.
class MarathonProgressPanel final : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<MarathonProgressPanel>&) {}
    void Initialize() { NOT_BUILT_YET("progress of the marathon"); }
    void ShowPanel(bool show) {}
    /// While it is, the side panels stand lower. Call their `UpdatePosition` when this changes.
    bool IsContentActive() const { return false; }

    Vec3 GetTargetPosition() const override { return {}; }
    Vec2 GetBoundingBox() const override { return {}; }
    SceneObject* GetTransform() const override { return Object(); }
};

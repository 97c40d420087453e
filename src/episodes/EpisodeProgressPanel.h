#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"
#include "home/pages/IHomePageAnimated.h"

/// How much of the episode the player has built.
class EpisodeProgressPanel final : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<EpisodeProgressPanel>&) {}
    void ShowPanel(bool show) { NOT_BUILT_YET("progress of the episode"); }

    Vec3 GetTargetPosition() const override { return {}; }
    Vec2 GetBoundingBox() const override { return {}; }
    SceneObject* GetTransform() const override { return Object(); }
};

#pragma once

#include "app/ui/Sorting.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// One cross of a glove's folding arm.
class GloveSubItemAnimationController final : public Component {
public:
    static void Describe(Description<GloveSubItemAnimationController>& d);

    /// `order` counts the crosses from 1 at the glove.
    void UpdateState(float degree, float lengthRatio, int order);
    void UpdateSorting(Sorting sorting);

private:
    Ref<SpriteRenderer> _frontStick, _backStick;
};

/// The folding arm of a glove. It travels with the glove and unfolds backwards, along its own negative x axis.
class GloveItemAnimationController final : public Component {
public:
    static void Describe(Description<GloveItemAnimationController>& d);

    /// `extension` is in cells. One that the arm cannot reach changes nothing.
    void UpdateGlovePosition(float extension);
    void UpdateSorting(Sorting sorting);
    /// In the world.
    Vec3 HeadPosition() const { return _headCrossTransform->Position(); }

    void OnCreate() override;

private:
    static constexpr int NumberOfCross = 24;
    static constexpr float StickWidth = 0.25f;

    std::vector<Ref<GloveSubItemAnimationController>> _gloveCrossList;  // the template holds one, which is copied
    Ref<SceneObject> _headCrossTransform;
};

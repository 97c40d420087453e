#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class ParticleSystem;
class RendererBase;
class SpriteRenderer;

/// Base of what sits in the top bar: a button that can be lifted above a dialog and pulses when something lands on it.
class TopPanelItem : public Component {
public:
    static void Describe(Description<TopPanelItem>&) {}

    /// In the world, with the bar at rest.
    Vec3 InitialPosition;
    /// Returns the world position of a point in the panel, with the bar at rest. Flying rewards aim here even while the
    /// panel moves.
    Vec3 GetRestPosition(Vec2 place) const;
    /// Bringing it forward moves it to the "Dialog" layer and raises its orders; pass the negated offset to put it
    /// back. Does nothing if the panel is already there.
    void ChangeSortingLayer(bool bringForward, int sortingOrder);

    void OnDestroy() override { _hitSequence.Kill(); }

protected:
    /// Wide screens spread the panels.
    void ShiftOnWideScreen(float offset, bool onlyRatio3x4 = false);
    void GatherRenderers(Inactive inactive);
    static void AssignButton(ActionButton& button, std::function<void()> action);
    void PlayHitPulse(const std::vector<SpriteRenderer*>& glows, int haptic, ParticleSystem& hitParticle,
                      std::function<void()> onComplete = {});

private:
    Sequence _hitSequence;
    std::vector<Ref<RendererBase>> _allRenderer;
};

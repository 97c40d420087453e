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
    /// The same of a place in the panel. Flying rewards aim here, wherever the panel is at that moment.
    Vec3 GetRestPosition(Vec2 place) const;
    /// Forward is the layer "Dialog", with the orders raised; give the same offset negated to put it back. Nothing
    /// happens when the panel is there already.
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

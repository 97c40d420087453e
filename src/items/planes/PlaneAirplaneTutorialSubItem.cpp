/*
 * Changes the launch and the effects of the ordinary airplane and leaves its path and flight
 * alone. The effects are instantiated instead of spawned from a pool and moved to the tutorial's
 * sorting layer, and a routine stretches the engine's start over the longer wait.
 */
#include "items/planes/PlaneAirplaneTutorialSubItem.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/effects/TrailController.h"
#include "items/planes/PlaneAirplaneAnimationController.h"

REGISTER_COMPONENT(PlaneAirplaneTutorialSubItem);

static constexpr Vec2 ThrottlePosition{0.16f, -0.16f};

/// Above the dimmed board.
template <class T> static T* InstantiateForTutorial(const char* path, const Ref<SceneObject>& parent) {
    T* const effect = Instantiate(ResourcesService::Instance().GetTemplate<T>(path), parent.Get());
    if (!effect) return nullptr;
    // Inactive children are included, so that a part switched on later is also drawn on this
    // layer.
    for (Sortable* const renderer : effect->Object()->template GetComponentsBelow<Sortable>(Inactive::Include))
        renderer->SetLayerId(SortingLayerUtils::TutorialLayerId);
    return effect;
}

TrailController* PlaneAirplaneTutorialSubItem::InstantiateTrail() {
    return InstantiateForTutorial<TrailController>("ItemEffects/PlaneTrail", Level::Instance().Grid->ParticleContainer);
}
ParticleController* PlaneAirplaneTutorialSubItem::InstantiateTransformationParticle() {
    return InstantiateForTutorial<ParticleController>("ItemParticles/PlaneAirplaneTransformationExplode",
                                                      Level::Instance().Grid->Container);
}

void PlaneAirplaneTutorialSubItem::PrepareAndPlayLaunchAnimation() {
    // This sets the short wait and the normal clip, so it has to come before the routine that
    // replaces them.
    PlaneAirplaneSubItem::PrepareAndPlayLaunchAnimation();
    StartRoutine(ThrottleUntilLaunch());
}

Routine PlaneAirplaneTutorialSubItem::ThrottleUntilLaunch() {
    _waitingTime = TutorialLaunchWaitTime;
    // Initialize has already started the particle; looping keeps it going through the wait.
    _throttleParticle->SetLooping(true);
    _throttleParticle->Object()->SetLocalPosition(ThrottlePosition);
    _animationController->PlayDelayedLaunchAnimation();
    // The same time as the airplane's own wait, so the throttle stops looping about when it takes
    // off.
    co_await Seconds(TutorialLaunchWaitTime);
    _throttleParticle->SetLooping(false);
    _throttleParticle->Object()->SetLocalPosition(Vec2());
}

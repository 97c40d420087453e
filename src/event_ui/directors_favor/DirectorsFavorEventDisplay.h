#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class CountdownLabel;
class ParticleSystem;

/// Drops in beside the won dialog and shows what the next level will start with.
class DirectorsFavorEventDisplay final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/DirectorsFavor/DirectorsFavorLevelWinDisplay";
    static void Describe(Description<DirectorsFavorEventDisplay>& d);

    Ref<SceneObject> DisplayContainer;
    Ref<CountdownLabel> RemainingTimeText;
    std::vector<Ref<SceneObject>> RewardVisuals;  // by state
    Ref<ParticleSystem> RewardParticle, StateUpParticle;

    void Initialize();
    /// Arrives with the state from before the level, then switches to the new one.
    void PlayInWithStateUpdateSequence(float playInDelay, float stateUpdateDelay);
    /// Destroys the display at the end.
    void PlayOutSequence();

private:
    void UpdateRewardVisual(int state);
    void PlayInSequence(float delay);

    Sequence _sequence;
    Vec3 _targetPosition;
};

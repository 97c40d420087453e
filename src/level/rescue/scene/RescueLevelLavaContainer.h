#pragma once

#include "level/rescue/scene/RescueLevelContainer.h"

class ParticleSystem;

/// Orvo clings to a totem pole above rising lava. Each totem makes the pole higher, and he climbs it.
class RescueLevelLavaContainer final : public RescueLevelContainer {
public:
    // In the units of the goal container.
    static constexpr float TotalSize = 27.4f;  // height of the finished pole
    static constexpr float TotemSize = 3.69f;  // height of a totem's sprite
    static void Describe(Description<RescueLevelLavaContainer>& d);

    std::vector<Ref<ParticleSystem>> LavaFillParticleControllers;
    Ref<SceneObject> OrvoFeet, Clouds;

    void Initialize() override;
    void OnGoalUnlockedWithDuration(float timeCountdown) override;
    void StartLevelWonClimb() override;
    void SetLastGoalTutorialSpriteSortingLayerId(int) override {}

private:
    AudioTag GetLoopAudio() const override;
    float OrvoFeetTarget() const { return _orvoTarget - _orvoOffset; }
    Routine PlayLavaFill();
    void BuildPole(int goalCount);
    void StartLavaMovement(float seconds);
    Tween Climb(float y, float seconds);

    // World units.
    float _totemHeight = 0;
    float _orvoTarget = 0;  // the height that Orvo is heading for
    float _orvoOffset = 0;  // from his feet up to his position
};

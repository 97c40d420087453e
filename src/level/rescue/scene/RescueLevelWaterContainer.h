#pragma once

#include "level/rescue/scene/RescueLevelContainer.h"

/// Orvo swims in a shaft that fills with water. Each key opens one of the locked grates above him.
class RescueLevelWaterContainer final : public RescueLevelContainer {
public:
    static constexpr float TotalSize = 8.95f;        // from the lowest lock to the highest
    static constexpr float DefaultSkySize = 14.33f;  // the screen width that the background is drawn for
    static void Describe(Description<RescueLevelWaterContainer>& d);

    Ref<ParticleController> WaterBubbleParticles;
    Ref<SpriteRenderer> GroundRight;
    std::vector<Ref<SpriteRenderer>> FullWidthSprites;

    void Initialize() override;
    void OnGoalUnlockedWithDuration(float timeCountdown) override;
    void StartLevelWonClimb() override;
    void SetLastGoalTutorialSpriteSortingLayerId(int layerId) override;

private:
    AudioTag GetLoopAudio() const override;
    void FitBackground();
    void BuildLocks(int count);
    void AppendSwim(const char* state, float distance, float seconds);

    float _initialOrvoAndRiserOffset = 0;
    float _lastLockY = 0;  // kept, since a lock is destroyed when it opens
};

#pragma once

#include "app/pool/Pooling.h"
#include "engine/animation/Tween.h"

class NumberLabel;

/// The "+N" over a magnet on the board. It grows with each point, and returns to its pool once no more arrive.
class LightningDuelGamePlayProgressAnimation final : public Component, public IPoolable {
public:
    static constexpr const char* TemplatePath = "UI/LightningDuel/LightningDuelGamePlayProgressAnimation";
    static void Describe(Description<LightningDuelGamePlayProgressAnimation>& d);

    Ref<SceneObject> ViewContainer, SpriteContainer, TextContainer;
    Ref<NumberLabel> ProgressText;

    void Initialize(uint32_t targetMagnetId, Vec2 appearPosition, float delay);
    void IncreaseProgress(int amount);
    void IncreaseProgressOverTime(int amount, float duration, float delay);

    SceneObject* PooledObject() const override { return Object(); }
    void OnRecycle() override;
    void Update() override;

private:
    void StayFor(float seconds);
    void Appear(float delay);
    void Leave();
    void Forget();

    std::optional<uint32_t> _targetMagnetId;  // empty once it leaves
    int _progress = 0;
    double _leaveTime = 0;
    Sequence _viewSequence;
    Tween _counting;
};

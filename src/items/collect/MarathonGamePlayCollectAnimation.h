#pragma once

#include "app/pool/Pooling.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class RendererBase;
class SpriteRenderer;
class Text;

/// The "+3" that rises from the board when the marathon counts something.
class MarathonGamePlayCollectAnimation final : public Component, public IPoolable {
public:
    static void Describe(Description<MarathonGamePlayCollectAnimation>& d);

    Ref<SpriteRenderer> CollectSpriteRenderer;
    Ref<Text> Amount, AmountGlow;

    /// It goes back to its pool by itself.
    void Initialize(Vec3 appearPosition, int goalType, int amount);
    void KillAppearSequence() { _appearSequence.Kill(); }

    SceneObject* PooledObject() const override { return Object(); }
    void OnSpawn() override;
    void OnRecycle() override { KillAppearSequence(); }
    void OnDestroy() override { KillAppearSequence(); }

private:
    std::array<RendererBase*, 3> Parts() const;
    void PlayCollectSequence();

    Sequence _appearSequence;
};

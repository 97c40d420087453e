#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// The heart that flies from the inbox to the life counter.
class InboxLifeAnimation final : public Component {
public:
    static void Describe(Description<InboxLifeAnimation>& d);
    Ref<SpriteRenderer> HeartSpriteRenderer;

    /// Gives the life.
    void StartAnimation(int sortingOffset);
    void OnDestroy() override;

private:
    void Land();
    Sequence _claimSequence;
    bool _isFlying = false;
};

#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ParticleSystem;
class SpriteRenderer;

/// An icon that things fly to: it shakes at each arrival, and gets a check mark when it has enough.
class CollectDisplay : public Component {
public:
    static void Describe(Description<CollectDisplay>& d);

    Ref<SpriteRenderer> GoalSpriteRenderer;  // the icon
    Ref<SpriteRenderer> CheckSprite;
    Ref<ParticleSystem> RingParticle, StarParticle, CheckParticle;

    /// Call when an item starts flying here.
    void IncreaseAnimationCount() { ++_collectActiveAnimationCounter; }
    /// Call when an item arrives.
    virtual void PlayCollectAnimation();

    void OnDestroy() override;

protected:
    explicit CollectDisplay(float restingScale) : _goalDisplayScale(restingScale) {}
    virtual void PlayStars();
    bool IsAnyOnItsWay() const { return _collectActiveAnimationCounter > 0; }
    /// Forgets the items in flight.
    void ResetCollectAnimation();
    void PlayCheckMark();
    void HideCheckMark();

    float _goalDisplayScale;  // of the icon at rest

private:
    Tween _collectAnimation;
    int _collectActiveAnimationCounter = 0;
    Sequence _goalCheckSequence;
};

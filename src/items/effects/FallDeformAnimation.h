#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"

class FloorItem;
class ItemBase;

/// Deforms an item when it starts to fall, lands, or is landed on. It listens to the item's fall and is recreated by
/// every `Initialize` of the item.
class FallDeformAnimation {
public:
    explicit FallDeformAnimation(ItemBase& item);
    virtual ~FallDeformAnimation() = default;

    virtual void StopAnimations() {}
    virtual void PlayFallStartedAnimation() {}
    /// `strength`: speed of the impact, in cells a second.
    virtual void PlayFallEndedAnimation(float strength) {}
    virtual void PlayHitFromTopAnimation(float strength) {}

protected:
    ItemBase& _item;

private:
    Subscription _fallStarted, _fallEnded, _hitFromTop, _removed;
};

/// Squashes and stretches the item's container. One motion at a time: the next one completes it first.
class DefaultFallDeformAnimation : public FallDeformAnimation {
public:
    explicit DefaultFallDeformAnimation(ItemBase& item);
    ~DefaultFallDeformAnimation() override;

    void StopAnimations() override { _fallSequence.Kill(KillMode::Complete); }
    void PlayFallStartedAnimation() override;
    void PlayFallEndedAnimation(float strength) override;

protected:
    Ref<SceneObject> _target;
    Sequence _fallSequence;
};

/// Wobbles softly, whatever the impact speed.
class BalloonFallDeformAnimation final : public DefaultFallDeformAnimation {
public:
    using DefaultFallDeformAnimation::DefaultFallDeformAnimation;
    void PlayFallEndedAnimation(float) override;
    void PlayHitFromTopAnimation(float strength) override { PlayFallEndedAnimation(strength); }
};

/// Quivers when something falls onto it or enters its cell.
class BubbleFallDeformAnimation final : public DefaultFallDeformAnimation {
public:
    explicit BubbleFallDeformAnimation(FloorItem& item);
    void PlayFallStartedAnimation() override {}
    void PlayFallEndedAnimation(float) override {}
    void PlayHitFromTopAnimation(float strength) override;

private:
    Subscription _itemEntered;
};

/// For kinds that land with an animation of their own.
class OwnFallDeformAnimation final : public FallDeformAnimation {
public:
    OwnFallDeformAnimation(ItemBase& item, std::function<void()> onFallEnded)
        : FallDeformAnimation(item), _onFallEnded(std::move(onFallEnded)) {}
    void PlayFallEndedAnimation(float) override { _onFallEnded(); }

private:
    std::function<void()> _onFallEnded;
};

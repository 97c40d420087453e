#pragma once

#include <functional>

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"

class ItemBase;

/// An item's reaction to a tap that matches nothing.
class WrongMoveAnimation {
public:
    explicit WrongMoveAnimation(ItemBase& item);
    virtual ~WrongMoveAnimation() = default;

    virtual void StopAnimations() {}
    virtual void PlayWrongMoveAnimation() = 0;

protected:
    ItemBase& _item;

private:
    Subscription _removed;
};

/// Shakes its head, with sound and haptics.
class DefaultWrongMoveAnimation : public WrongMoveAnimation {
public:
    explicit DefaultWrongMoveAnimation(ItemBase& item, float shakeStrength = 1, float durationMultiplier = 1);
    ~DefaultWrongMoveAnimation() override;

    void StopAnimations() override { _wrongMoveSequence.Kill(KillMode::Complete); }
    void PlayWrongMoveAnimation() override;

private:
    Ref<SceneObject> _target;
    float _shakeStrength, _durationMultiplier;
    Sequence _wrongMoveSequence;
};

/// Lets the item do something of its own as well.
class CallbackWrongMoveAnimation final : public DefaultWrongMoveAnimation {
public:
    CallbackWrongMoveAnimation(ItemBase& item, std::function<void()> action)
        : DefaultWrongMoveAnimation(item), _action(std::move(action)) {}
    void PlayWrongMoveAnimation() override {
        _action();
        DefaultWrongMoveAnimation::PlayWrongMoveAnimation();
    }

private:
    std::function<void()> _action;
};

/// For items that react with their own animation.
class OwnWrongMoveAnimation final : public WrongMoveAnimation {
public:
    OwnWrongMoveAnimation(ItemBase& item, std::function<void()> action)
        : WrongMoveAnimation(item), _action(std::move(action)) {}
    void PlayWrongMoveAnimation() override { _action(); }

private:
    std::function<void()> _action;
};

#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"

class ItemBase;

/// Lets a new special item land and settle. Its clips call `DecreaseLoopCounter` at the end of each round of the
/// settling.
class SettlingAnimationController : public Component {
public:
    static void Describe(Description<SettlingAnimationController>& d);

    void DecreaseLoopCounter();

protected:
    virtual const ItemBase& Item() const = 0;

    void Play(StateId state);
    /// Switches to settling as soon as the item falls.
    void PlayUntilFall(StateId state);
    void ResetSettling();

    Ref<Animator> _animator;

private:
    int _roundsLeft = 3;
    Subscription _fallStarted;
};

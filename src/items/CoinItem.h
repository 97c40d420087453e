#pragma once

#include "items/ItemBase.h"

class Animator;

/// Stands on the board of a coin party, or springs out of a special item and flies off at once.
class CoinItem final : public ItemBase {
public:
    static void Describe(Description<CoinItem>& d);

    /// Flies to the coin display. A hit of type `Self` means that nothing on the board was hit.
    void PlayCollectAnimation(const ExecuteBy& executeBy);
    void DestroyItem() override;
    void OnRecycle() override;

    /// Spins slowly, starting at a random point where the coin shows its face.
    static void StartTurning(Animator& animator);

protected:
    void Execute(const ExecuteBy& executeBy) override;

private:
    void OnArrived(const ExecuteBy& executeBy);

    Ref<Animator> _animator;
    Ref<SceneObject> _collectTrail;  // shown while it flies
};

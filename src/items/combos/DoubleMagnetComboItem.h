#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "items/combos/ComboItem.h"

/// Clears the board: a ring runs from its cell over all others. Nothing falls until the ring is nearly gone.
class DoubleMagnetComboItem final : public LaunchedCombo<SpecialItem> {
public:
    static void Describe(Description<DoubleMagnetComboItem>& d);

    bool CanFall() const override { return false; }
    /// Locks all falls instead of only those of its cells.
    void SetComboCells(std::vector<Cell*> cells) override;
    void SetMagnetColors(int nearest, int secondNearest);
    /// Called by the clip.
    void PlayBackdropFlash();
    void OnRecycle() override;

protected:
    int Score() const override { return ItemScoreConstants::DoubleMagnetComboItem; }
    void Execute(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;

private:
    void SetMaterialProperties(Vec2 target);
    void TriggerExplosion();
    void PlayRingSequence();
    void DestroyRingSequence();

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _magnet1, _magnet2;
    Ref<SpriteRenderer> _radialGradientSprite, _ringSprite;  // as large as the screen
    Gradient _ringGradient;
    Sequence _sequence;
    int _destroyRegistration = 0;
};

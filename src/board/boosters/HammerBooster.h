#pragma once

#include "board/boosters/InGameBooster.h"
#include "engine/animation/Tween.h"

class Animator;
class ParticleSystem;
class SpriteRenderer;

/// Breaks the item on one cell.
class HammerBooster final : public InGameBooster {
public:
    static void Describe(Description<HammerBooster>& d);
    void Initialize() override;
    bool DoesWorkOnTargetCell(const Cell& cell) const override;
    void ResetBooster() override;

protected:
    Routine BoosterRoutine(Cell* cell) override;

private:
    void SetSorting(bool overUi);
    /// Returns the seconds that it takes to reach the cell.
    float PlayHitSequence(Vec2 start, Vec2 target);

    Ref<SceneObject> _container;
    Ref<Animator> _animator;
    Ref<ParticleSystem> _hitParticle;
    std::vector<Ref<SpriteRenderer>> _spriteRenderers;
    Sequence _hitSequence;
};

#pragma once

#include <array>

#include "board/boosters/InGameBooster.h"
#include "engine/animation/Tween.h"

class Animator;
class ParticleController;
class ParticleSystem;
class SpriteRenderer;
struct ExecuteBy;

/// Swings down on a cell and hits it and then, wave by wave, all of its row and column.
class WreckingBallBooster final : public InGameBooster {
public:
    static void Describe(Description<WreckingBallBooster>& d);
    void Initialize() override;
    bool DoesWorkOnTargetCell(const Cell& cell) const override;
    void ResetBooster() override;

protected:
    Routine BoosterRoutine(Cell* cell) override;

private:
    struct CellDistancePair {
        ::Cell* Cell;
        int Distance;
    };
    void SetSorting();
    void PlaceFor(const Cell& cell);
    static std::vector<CellDistancePair> GenerateExecuteList(Cell& cell);
    void Execute(Cell& cell, const ExecuteBy& executeBy);
    void MoveTrails();
    void ShowTrails(bool show);
    void Hide();

    Ref<SceneObject> _container, _wreckingBallParent;
    Ref<Animator> _animator;
    Ref<ParticleSystem> _hitParticle;
    std::vector<Ref<SceneObject>> _trails;  // up, right, down, left
    Ref<SpriteRenderer> _shadowSpriteRenderer;
    std::vector<Ref<SpriteRenderer>> _ballSpriteRenderers, _chainSpriteRenderers;
    Template<ParticleController> _executeParticle;
    Sequence _sequence;
    int _swing = 0;                      // the number of the current one
    std::array<float, 4> _gridLimits{};  // in the same order as `_trails`
    Vec2 _extraOffset;                   // shifts the ball's start on wide screens
};

#pragma once

#include "app/util/Direction.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "engine/core/SceneObject.h"

class Animator;
class ParticleController;

/// The mole, which is kept through all steps and retries. It dives, burrows along the tunnel and comes up again; each
/// new movement ends the one before. Its local position is a coordinate of the board.
class LabyrinthMoleAnimationController final : public Component {
public:
    static void Describe(Description<LabyrinthMoleAnimationController>& d);

    Template<ParticleController> MoleDirtParticle, MoleCoinParticle;
    Ref<SceneObject> MoleContainer;  // hidden while the mole is underground
    Ref<SceneObject> TrailContainer;
    Ref<Animator> MoleAnimator;
    /// The cell of this board that it was last sent to.
    std::optional<GridPoint> CurrentCell;

    void Initialize();
    void InitialRevealAnimation(float delay);
    void MoveMoleToCell(GridPoint cell);
    /// Runs to the reward. Holds the board's logic lock until it has arrived.
    void MoveMoleToEnding();
    /// Leaves the board, which is about to slide away.
    void DetachLevel();
    void MoveToNextLevel();
    void UpdateSortingLayer(int layerId);

private:
    void StartMovement();
    void AppendHide();
    void AppendReveal(bool isEnding);
    /// Returns false if there is no route.
    bool AppendRoute(GridPoint target);
    void PlayParticle();

    Sequence _moleMovementSequence;
    bool _stateInGold = false;
};

/*
 * Builds the mole's movements as sequences of timed steps such as diving, travelling and
 * surfacing. StartMovement kills the running sequence, so the newest request wins, and the Append
 * methods then add steps that run later. What is read while a sequence is built, such as the start
 * of the route, is therefore the state at the time of the call. _stateInGold remembers from one
 * movement to the next whether the mole comes up in gold, which decides how it dives again. On a
 * change of board, DetachLevel comes before MoveToNextLevel.
 */
#include "level/parties/labyrinth/pieces/LabyrinthMoleAnimationController.h"

#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"
#include "level/parties/labyrinth/pieces/LabyrinthRewardContainer.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

REGISTER_COMPONENT(LabyrinthMoleAnimationController);

static constexpr float BeforeAnimationWaitingTime = 0.2f, AfterAnimationWaitingTime = 0.7f;
static constexpr float HideAnimDuration = 0.35f, RevealAnimationDelay = 0.2f;
static constexpr float MoleMovementPhase = 0.15f;  // for one cell
static constexpr float MoleScale = 1.3f;
static constexpr StateId NormalHide = "Labyrinth_character_disappear", NormalReveal = "Labyrinth_character_appear",
                         HideInGold = "Labyrinth_state_reward_Reversed", RevealInGold = "Labyrinth_state_reward";

void LabyrinthMoleAnimationController::Describe(Description<LabyrinthMoleAnimationController>& d) {
    FIELDS(MoleDirtParticle, MoleCoinParticle, MoleContainer, TrailContainer, MoleAnimator);
}

void LabyrinthMoleAnimationController::Initialize() {
    InitialRevealAnimation(0.5f);
    // Simulated in the level's container, particles already emitted stay behind when the mole
    // moves on, yet follow the level when that moves.
    for (ParticleSystem* const trail : TrailContainer->GetComponentsBelow<ParticleSystem>(Inactive::Include))
        trail->SetSimulationSpace(SimulationSpace::Custom, Level::Instance().LevelContainer.Get());
}

void LabyrinthMoleAnimationController::UpdateSortingLayer(int layerId) {
    // Inactive renderers are included because the mole may be underground, with its container
    // switched off, when the layer changes.
    for (SpriteRenderer* const renderer : Object()->GetComponentsBelow<SpriteRenderer>(Inactive::Include))
        renderer->SetLayerId(layerId);
}

// ---- movements ----

void LabyrinthMoleAnimationController::InitialRevealAnimation(float delay) {
    TrailContainer->SetActive(false);
    MoleContainer->SetActive(false);
    Object()->SetLocalPosition(LevelLabyrinthPartyService::Instance().MoleStartPosition);
    MoleAnimator->PlayAt(NormalHide, 1);
    StartMovement();
    _moleMovementSequence.AppendInterval(delay + BeforeAnimationWaitingTime);
    AppendReveal(false);
    _moleMovementSequence.AppendCallback([this] { TrailContainer->SetActive(true); });
}

void LabyrinthMoleAnimationController::MoveMoleToCell(GridPoint cell) {
    StartMovement();
    _moleMovementSequence.AppendInterval(BeforeAnimationWaitingTime);
    // A movement that was cut off may have left the mole underground already; then there is
    // nothing to hide.
    if (MoleContainer->IsActive()) AppendHide();
    // Without a route the mole waits out of sight for 0.7 seconds and then jumps to the cell in
    // the next step. After a route that step changes nothing but a leftover fraction of the
    // position.
    if (!AppendRoute(cell)) _moleMovementSequence.AppendInterval(AfterAnimationWaitingTime);
    _moleMovementSequence.AppendCallback([this, cell] { Object()->SetLocalPosition(Vec3(cell.ToVec2())); });
    AppendReveal(false);
}

void LabyrinthMoleAnimationController::MoveMoleToEnding() {
    StartMovement();
    // The lock hangs on the end of the sequence and not on its last step, so a movement that
    // replaces this one releases it too and the board does not stay locked.
    _moleMovementSequence.OnKill([logic = StateService::Instance().LogicLock.HoldShared()] { logic->Release(); });
    if (MoleContainer->IsActive()) AppendHide();

    const Vec3 reward = LabyrinthPartyService::RewardPrefabPosition(), under = reward + Vec3(0, 0.1f, 0);
    if (AppendRoute({int(reward.x), int(reward.y)})) {
        // The route ends on the reward's grid point, and the last 0.1 upwards takes half the time
        // of a cell, 0.075 seconds.
        _moleMovementSequence.Append(MoveTo(this, under, MoleMovementPhase / 2));
    } else {
        Object()->SetLocalPosition(under);
        _moleMovementSequence.AppendInterval(BeforeAnimationWaitingTime);
    }
    // Adds 0.17 to the 0.1 of the approach, so the mole surfaces 0.27 above the reward's position.
    _moleMovementSequence.AppendCallback([this, under] { Object()->SetLocalPosition(under + Vec3(0, 0.17f, 0)); });
    AppendReveal(true);
    // The container is fetched while the sequence is built and tested when the step runs, after
    // the mole has come up.
    _moleMovementSequence.AppendCallback([container = LevelLabyrinthPartyService::Instance().RewardContainer] {
        if (container) container->OnMoleReached();
    });
}

void LabyrinthMoleAnimationController::DetachLevel() {
    TrailContainer->SetActive(false);
    // Keeping the world position leaves the mole where it stands on the screen while its former
    // board moves off.
    Object()->SetParent(ScopeManager::GamePlayScope()->ScopeObject(), Keep::World);
}

void LabyrinthMoleAnimationController::MoveToNextLevel() {
    // From here on the local position counts in the new board's coordinates, which the move to
    // MoleStartPosition relies on.
    Object()->SetParent(Level::Instance().Grid->Container.Get(), Keep::World);
    StartMovement();
    AppendHide();
    _moleMovementSequence.AppendCallback([this] { TrailContainer->SetActive(true); });
    _moleMovementSequence.Append(MoveTo(this, LevelLabyrinthPartyService::Instance().MoleStartPosition, 1));
    AppendReveal(false);
}

// ---- their steps ----

void LabyrinthMoleAnimationController::StartMovement() {
    // A change of parent that keeps the world pose can alter the local scale, so each movement
    // sets it again.
    Object()->SetLocalScale(MoleScale);
    _moleMovementSequence.Kill();
    _moleMovementSequence = Sequence(this);
}

void LabyrinthMoleAnimationController::AppendHide() {
    _moleMovementSequence.AppendCallback(
        [this, state = _stateInGold ? HideInGold : NormalHide] { MoleAnimator->Play(state); });
    _moleMovementSequence.AppendInterval(HideAnimDuration);
    _moleMovementSequence.AppendCallback([this] {
        MoleContainer->SetActive(false);
        PlayParticle();
    });
}

// The reward is looked up now: by the time the step runs, the run has moved on to its next stage.
void LabyrinthMoleAnimationController::AppendReveal(bool isEnding) {
    _stateInGold = isEnding && LabyrinthPartyService::Instance().EligibleToGetReward();
    _moleMovementSequence.AppendCallback([this, state = _stateInGold ? RevealInGold : NormalReveal] {
        MoleContainer->SetActive(true);
        MoleAnimator->PlayAt(state, 0);
        PlayParticle();
    });
    _moleMovementSequence.AppendInterval(RevealAnimationDelay);
}

bool LabyrinthMoleAnimationController::AppendRoute(GridPoint target) {
    // Rounding gives the search a grid point even if the last movement was cut off between two
    // cells: x = 2.6 starts from column 3.
    const Vec3 position = Object()->LocalPosition();
    const auto route = GamePlayLabyrinthPartyService::Instance().GetPath(
        {int(std::lround(position.x)), int(std::lround(position.y))}, target);
    // Nothing has been appended at this point, so the caller can add its own replacement. A route
    // without steps still counts as found.
    if (!route) return false;
    for (const GridPoint step : *route)
        _moleMovementSequence.Append(MoveTo(this, step.ToVec2(), MoleMovementPhase).SetEase(Ease::Linear));
    return true;
}

void LabyrinthMoleAnimationController::PlayParticle() {
    // The burst belongs to the board's particle container and only copies the mole's position, so
    // it stays in place when the mole moves on.
    ParticleController* const particle = PoolingExtensions::Spawn(_stateInGold ? MoleCoinParticle : MoleDirtParticle,
                                                                  Level::Instance().Grid->ParticleContainer.Get());
    if (!particle) return;
    particle->Object()->SetPosition(Object()->Position());
    particle->Play();
}

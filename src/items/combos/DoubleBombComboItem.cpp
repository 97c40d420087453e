/*
 * Runs the double bomb as a state machine. Execute starts the charge and puts the item on
 * BombService's list; UpdateExplode then moves on by at most one state a call until it returns
 * true. Two blasts go off, each around the cell stored in _hitCell, with a fall between them. The
 * timed states share _waitTime as their deadline, and _fallHold keeps the FallLock for a moment
 * after each blast. The LogicLock is held from Execute to the last state.
 */
#include "items/combos/DoubleBombComboItem.h"

#include "app/dialog/ModalBackdropService.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "board/specials/BombService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "engine/particles/ParticleSystem.h"
#include "items/combos/DoubleBombAnimationController.h"
#include "level/GamePlaySceneUI.h"

REGISTER_COMPONENT(DoubleBombComboItem);

// In seconds. With no fall or shake to wait for, the first blast comes about 0.9 after Execute,
// falls resume at about 1.03, the second blast comes at about 1.58 and the item is done at about
// 1.71, plus a frame here and there for the state changes.
static constexpr float ActivationAnimationWaitTime = 0.9f;
static constexpr float SecondExplosionWaitDuration = 0.55f;
static constexpr float HoldFallsDuration = 0.13f;
static constexpr float ProgressParticleStartDelay = 0.15f;
static constexpr int Reach = 2;  // cells to each side
static constexpr int BackdropOrder = 29000;
enum Particle { ChargeParticle, BlastParticle };

void DoubleBombComboItem::Describe(Description<DoubleBombComboItem>& d) {
    d.Base<BombItem>();
    FIELDS(_controller, _rope, _closeParticles, _sparks);
}

void DoubleBombComboItem::Execute(const ExecuteBy&) {
    // The combo stays in place while it charges; FallUnlock lets it fall after the first blast.
    _canFall = false;
    _controller->PlayActivateAnimation();
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDoubleBombExecute);
    AudioService::Instance().Play(AudioTag::Item_BombBomb_Explode, AudioPlayMode::Frame);
    PlayChildParticle(ChargeParticle);
    SetWillBeRemoved(true);
    _sparks->Play();
    _explodeState = ExplodeState::ActivationAnimationWait;
    _effectLocks = LockHolds(StateService::Instance().LogicLock);
    BombService::Instance().AddToExplodeList(*this);
    _waitTime = Time::Game() + ActivationAnimationWaitTime;
    IncreaseScore();
}

void DoubleBombComboItem::StopSparks() {
    for (const Ref<ParticleSystem>& particles : _closeParticles) particles->Stop();
}

bool DoubleBombComboItem::UpdateExplode() {
    const auto isTime = [this] { return Time::Game() >= _waitTime; };
    switch (_explodeState) {
        case ExplodeState::ActivationAnimationWait:
            if (!isTime()) break;
            // The clip calls this too. Here it makes sure that the particles are stopped before
            // the first blast, whenever the clip gets to it.
            StopSparks();
            _waitTime = 0;
            _explodeState = ExplodeState::FirstExplode;
            break;
        case ExplodeState::FirstExplode:
            _hitCell = PhysicalCell();
            Blast();
            _controller->PlaySecondExplodeAnimation();
            HoldFalls(ExplodeState::FallUnlock);
            break;
        case ExplodeState::FallUnlock:
            if (!isTime()) break;
            _fallHold.Release();
            _rope->SetActive(false);
            _canFall = true;
            UnlockComboCells();
            // This deadline runs alongside the fall and is checked in SecondExplode, so the second
            // blast waits for the 0.55 s or for the fall and the shaking to end, whichever takes
            // longer.
            _waitTime = Time::Game() + SecondExplosionWaitDuration;
            _explodeState = ExplodeState::WaitForFall;
            break;
        case ExplodeState::WaitForFall:
            if (GamePlaySceneUI::Instance().IsAnyElementShaking() || ItemFall->IsFalling()) break;
            // The fall may have ended in another cell, so the centre is taken again, and before
            // the item gives up its cell. ExplodeNeighbors works from _hitCell alone and does not
            // need the item on the grid.
            _hitCell = PhysicalCell();
            SetLogicalCell(nullptr);
            _explodeState = ExplodeState::SecondExplode;
            break;
        case ExplodeState::SecondExplode:
            if (!isTime()) break;
            RelativeContainer()->SetActive(false);
            // Kept for AddScore, which runs a state later, once the fall hold is over.
            _scorePosition = Object()->Position();
            Blast();
            HoldFalls(ExplodeState::LastFallLock);
            break;
        case ExplodeState::LastFallLock:
            if (!isTime()) break;
            _fallHold.Release();
            PlaneMachineGeneratorService::Instance().AddScore(_scorePosition, ComboPlaneMachineScore,
                                                              ProgressParticleStartDelay, true);
            _effectLocks.Release();
            return true;
    }
    return false;
}

void DoubleBombComboItem::Blast() {
    PlayParticle(BlastParticle);
    GamePlaySceneUI::Instance().ShakeAll(0.3f, 0.15f, 0.15f);
    ModalBackdropService::Instance().Flash({0.245283f, 0.07057671f, 0.1120443f, 0.3f}, 1.5f,
                                           SortingLayerUtils::UiLayerId, BackdropOrder);
    ExplodeNeighbors();
}

// Locks falls for 0.13 s and moves on to the given state, which has to wait for _waitTime and then
// release _fallHold itself.
void DoubleBombComboItem::HoldFalls(ExplodeState next) {
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDoubleBombExplode);
    _fallHold = StateService::Instance().FallLock.Hold();
    _waitTime = Time::Game() + HoldFallsDuration;
    _explodeState = next;
}

void DoubleBombComboItem::ExplodeNeighbors() {
    // Without a cell there is no centre, so nothing is hit; the effects in Blast have already
    // played by then.
    if (!_hitCell) return;
    const ExecuteBy hit(ExecuteType::DoubleBomb, ExecuteClass::Booster);
    const Grid& grid = _hitCell->Grid;
    // Offsets from -2 to 2 on both axes give 5 x 5 = 25 cells, the centre included. Coordinates
    // outside the grid become null and are skipped.
    for (int x = -Reach; x <= Reach; ++x) {
        for (int y = -Reach; y <= Reach; ++y) {
            const GridPoint coordinate = _hitCell->Coordinate + GridPoint{x, y};
            Cell* const cell = grid.IsInBounds(coordinate) ? grid.Item(coordinate) : nullptr;
            // At the first blast the combo still stands in the middle cell and must not execute
            // itself.
            if (cell && cell->PhysicalItem() != this) cell->TryExecutePhysicalItem(hit);
        }
    }
}

// Makes the item ready for its next use. What does not depend on child objects is reset first, so
// the fall hold is released even when the item is being destroyed and the controller is gone.
void DoubleBombComboItem::OnRecycle() {
    BombItem::OnRecycle();
    _explodeState = ExplodeState::ActivationAnimationWait;
    _canFall = true;
    _hitCell = nullptr;
    _fallHold.Release();
    if (!_controller) return;  // the whole item is being destroyed
    _controller->ResetAnimator();
    RelativeContainer()->SetActive(true);
    _rope->SetActive(true);
}

/*
 * Runs a triggered bomb as a small state machine. Execute arms the bomb and queues it with
 * BombService; UpdateExplode then steps through two blasts, moving on only when the game time has
 * reached _waitTime. BeginBlast chooses the hit that a blast deals and ExplodeNeighbors deals it a
 * moment later, so they have to run in that order. The logic lock that Execute takes is held until
 * the second blast has landed. The remaining code keeps the fuse in step with what covers the bomb
 * and resets the state for reuse.
 */
#include "items/specials/BombItem.h"

#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/specials/BombService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "items/specials/BombItemAnimationController.h"
#include "level/strategies/LevelStrategyService.h"

REGISTER_COMPONENT(BombItem);

static constexpr float PlaneProgressParticleStartDelay = 0.15f;
static constexpr float BombCreatedFromMagnetDuration = 1;
static constexpr float PrelevelTrailScale = 0.775f;
enum Particle { BlastParticle };

void BombItem::Describe(Description<BombItem>& d) {
    d.Base<SpecialItem>();
    FIELD(_fuseParticle).Optional();
    FIELD(_fuseExplosionParticle).Optional();
    FIELD(_animationController).Optional();
}

void BombItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    SpecialItem::Initialize(itemData, resources);
    // Dropped first, so that another Initialize can't leave two handlers on the same event.
    _covers.clear();
    _covers.push_back(OnParentItemSet.Subscribe([this] { UpdateFuseParticle(false); }));
    _covers.push_back(OnParentItemRemove.Subscribe([this] { UpdateFuseParticle(true); }));
    _covers.push_back(OnCeilItemSet.Subscribe([this] { UpdateFuseParticle(false); }));
    _covers.push_back(OnCeilItemRemoved.Subscribe([this] { UpdateFuseParticle(true); }));
}

// ---- two blasts ----

void BombItem::Execute(const ExecuteBy& executeBy) {
    SetWillBeRemoved(true);
    // A bomb set off by another bomb waits 0.2 s: triggered at 10.0, it starts at 10.2. Any other
    // trigger lets it start on its next update.
    _waitTime = Time::Game() + (executeBy.ExecuteType == ExecuteType::Bomb ? BombTriggeredBombDelayDuration : 0);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceBombExecute);
    BombService::Instance().AddToExplodeList(*this);
    _effectLocks = LockHolds(StateService::Instance().LogicLock);
    IncreaseScore();
    LevelStrategyService::Instance().SpecialItemExecuted(*this);
}

// Takes at most one step a call. Started at 0 s, the first blast begins at 0 and hits at 0.083;
// the second begins at 0.833 and hits at 0.916. Each step runs on the first frame at or after its
// time, so real times slip a little.
bool BombItem::UpdateExplode() {
    if (Time::Game() < _waitTime) return false;
    AudioService& audio = AudioService::Instance();
    switch (_state) {
        case State::FirstWait: BeginBlast(PredefinedFirstExecuteBy, State::FirstExplode); break;
        case State::FirstExplode:
            UnlockComboCells();
            audio.Play(AudioTag::Item_Bomb_Explode1, AudioPlayMode::Frame);
            ExplodeNeighbors();
            if (_fuseExplosionParticle) _fuseExplosionParticle->Play();
            if (_animationController) _animationController->PlaySecondExplosion();
            _waitTime = Time::Game() + DropWaitDuration;
            _state = State::SecondWait;
            break;
        case State::SecondWait:
            HapticFeedbackService::Instance().PlayHapticFeedbackSequence(
                HapticFeedbackSequenceUtil::SequenceBombExplode);
            BeginBlast(PredefinedSecondExecuteBy, State::SecondExplode);
            break;
        case State::SecondExplode:
            LevelGoalService::Instance().TryDecreaseGoal(GoalType);
            audio.Play(AudioTag::Item_Bomb_Explode2, AudioPlayMode::Frame);
            ExplodeNeighbors();
            // Released after the neighbours are hit, so that the lock covers the second blast too.
            _effectLocks.Release();
            if (!GeneratedByAnotherItem) AddPlaneMachineScore(1, PlaneProgressParticleStartDelay);
            return true;
    }
    return false;
}

// The floor item is hit at once, the neighbours only in the next state, 0.083 s later. Both get
// the same _latestExecuteBy.
void BombItem::BeginBlast(const std::optional<ExecuteBy>& predefined, State next) {
    _latestExecuteBy = predefined ? *predefined : ExecuteBy(ExecuteType::Bomb, ExecuteClass::Booster);
    if (PhysicalCell()) PhysicalCell()->TryExecuteFloorItem(*_latestExecuteBy);
    PlayParticle(BlastParticle);
    _waitTime = Time::Game() + WaitBeforeExplosionDuration;
    _state = next;
}

void BombItem::LeaveToPlayer() {
    SpecialItem::LeaveToPlayer();
    PredefinedFirstExecuteBy = PredefinedSecondExecuteBy = std::nullopt;  // its neighbours may have taken these
}

// Needs BeginBlast to have set _latestExecuteBy. The cell is looked up at the moment of the hit,
// so a bomb that has fallen during the wait hits around its new place; without a cell it hits
// nothing.
void BombItem::ExplodeNeighbors() {
    Cell* const cell = PhysicalCell();
    if (!cell) return;
    for (const Direction direction : DirectionExtensions::AllDirections)
        if (Cell* const neighbor = cell->Neighbor(direction)) neighbor->TryExecutePhysicalItem(*_latestExecuteBy);
    // The cell's physical item can be another one than the bomb, which must not hit itself.
    if (ItemBase* const item = cell->PhysicalItem(); item && item != this) item->TryExecute(*_latestExecuteBy);
}

// ---- looks ----

void BombItem::UpdateFuseParticle(bool play) {
    if (!_fuseParticle) return;
    // A request to play while a ceil item lies on top stops the fuse instead of leaving it as it
    // was.
    if (play && !(PhysicalCell() && PhysicalCell()->CeilItem()))
        _fuseParticle->Play();
    else
        _fuseParticle->Stop();
}

void BombItem::ChangeSorting(::Sorting sorting) {
    SpecialItem::ChangeSorting(sorting);
    if (!_fuseParticle) return;
    _fuseParticle->SetLayerId(sorting.LayerId);
    // With Order 100 and 3 sprites the fuse gets 103, which leaves 100 to 102 to the sprites.
    _fuseParticle->SetOrder(sorting.Order + int(_spriteRenderers.size()));
}

void BombItem::PlayItemCreatedAnimation(float duration) {
    SpecialItem::PlayItemCreatedAnimation(duration);
    if (PopulateType == ::PopulateType::Match) PlayMergeParticle();
}

void BombItem::PlayCreationAnimation() {
    if (PopulateType == ::PopulateType::PrelevelSelection) {
        AddPrelevelTrail(PrelevelTrailScale);
        _animationController->PlayCreationAnimationFromPrelevel();
    } else {
        _animationController->PlayCreationAnimation();
    }
    UpdateFuseParticle(false);  // the clip lights it
}

void BombItem::PlayCreatedFromMagnetAnimation() {
    UpdateCreationSorting(BombCreatedFromMagnetDuration);
    _animationController->PlayCreatedFromMagnetAnimation();
    // Lit right here, whereas PlayCreationAnimation leaves it to the clip.
    UpdateFuseParticle(true);
}

// ---- teardown ----

void BombItem::OnBeforeRemove() {
    SpecialItem::OnBeforeRemove();
    // From here on, a cover that goes away can't light the fuse again.
    _covers.clear();
}

void BombItem::OnRecycle() {
    SpecialItem::OnRecycle();
    PredefinedFirstExecuteBy = PredefinedSecondExecuteBy = std::nullopt;
    _waitTime = 0;
    // A finished bomb is still in SecondExplode; without this, its next use would skip the first
    // blast.
    _state = State::FirstWait;
    if (_fuseParticle) _fuseParticle->Stop(StopMode::StopAndClear);
    if (_animationController) _animationController->ResetAnimator();
}

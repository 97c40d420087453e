/*
 * Pulls in cubes of the magnet's colour with rays and then matches them as one group. Execute
 * rebuilds the trails, staggers their starts and queues the magnet with MagnetService.
 * UpdateExplosion advances them, adds rays for cubes that turn up late and, once no ray is flying
 * and a wait has run out, lets TriggerMagnetEffect take the cubes. These steps share _trails,
 * which stays filled until DestroyItem. The rest handles sound, idle effects and teardown.
 */
#include "items/specials/MagnetItem.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/specials/MagnetService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "items/specials/MagnetItemAnimationController.h"
#include "items/specials/MagnetItemIdleEffect.h"
#include "items/specials/MagnetTrail.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(MagnetItem);

static constexpr float BeforeExplodeParticleTime = 0.175f;
static constexpr float ExplodeTime = 0.5083333f;
static constexpr float PlaneProgressParticleStartDelay = 0.25f;
static constexpr int SelectionOrderStep = 2000;
enum Particle { ActivateParticle, ExplosionParticle, RayReachedParticle, CollectParticle, BeforeExplodeParticle };
enum { Body, Flash = 2 };  // renderers

void MagnetItem::Describe(Description<MagnetItem>& d) {
    d.Base<SpecialItem>();
    FIELD(_animationController).Optional();
}

// Constructor and destructor are defined here because _trails owns Trail objects, and the header
// only declares that class.
MagnetItem::MagnetItem() = default;
MagnetItem::~MagnetItem() = default;

void MagnetItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    SpecialItem::Initialize(itemData, resources);
    _magnetTrailTemplate = ResourcesService::Instance().GetTemplate<MeshRenderer>("ItemEffects/MagnetElectricLine");
    _targetMatchType = ::MatchType(itemData.color());
    // Colours count from 1 and sprites from 0, so colour 2 takes sprite 1.
    const Asset<Sprite> sprite = ItemResourcesObject()->GetSprite(itemData.color() - 1);
    _spriteRenderers[Body]->SetSprite(sprite);
    if (_spriteRenderers.size() > Flash) _spriteRenderers[Flash]->SetSprite(sprite);
    if (_animationController) _animationController->RecolorAnimations(_targetMatchType);
    _covers.clear();
    _covers.push_back(OnCeilItemSet.Subscribe([this] { OnChangedCeilItem(true); }));
    _covers.push_back(OnCeilItemRemoved.Subscribe([this] { OnChangedCeilItem(false); }));
}

void MagnetItem::OnChangedCeilItem(bool isUnder) {
    UpdateSorting(false);
    if (_animationController) _animationController->UpdateCreationParticleSorting(isUnder);
}

void MagnetItem::PlayCreationAnimation() {
    if (_animationController) _animationController->PlayCreationAnimation();
}

// ---- rays ----

bool MagnetItem::IsCubeToPull(const Cell& cell) const {
    // A reserved cell counts as empty, and a cube that is itself reserved is passed over.
    const ItemBase* const item = cell.Reserved ? nullptr : cell.LogicalItem();
    return item && item->ItemType == ItemType::CubeItem && item->MatchType == _targetMatchType && !item->Reserved();
}

std::unique_ptr<MagnetItem::Trail> MagnetItem::MakeTrail(MeshRenderer& ray, Cell& cell) {
    return std::make_unique<Trail>(*this, ray, cell, _trailSelectionOrder);
}

MagnetItem::Trail& MagnetItem::AddTrail(Cell& cell) {
    return *_trails.emplace_back(MakeTrail(*Instantiate(_magnetTrailTemplate, Object()), cell));
}

// The list of new rays isn't needed here, as Execute starts everything in _trails.
void MagnetItem::CreateTrails() { UpdateTrailList(); }

/// Adds rays to the cubes that have none yet.
std::vector<MagnetItem::Trail*> MagnetItem::UpdateTrailList() {
    std::vector<Trail*> added;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        if (!IsCubeToPull(*cell)) continue;
        // A recycled item can return as a new cube at the same address. The instance id tells them
        // apart, so that the new cube gets a ray of its own.
        const auto isAimedAt = [item = cell->LogicalItem()](const auto& trail) {
            return trail->TargetItem == item && trail->TargetItemInstanceId == item->InstanceId;
        };
        if (std::any_of(_trails.begin(), _trails.end(), isAimedAt)) continue;
        // Lowered once for each batch that finds a cube: the first batch gets -2000, the next
        // -4000.
        if (added.empty()) _trailSelectionOrder -= SelectionOrderStep;
        added.push_back(&AddTrail(*cell));
    }
    return added;
}

bool MagnetItem::TryToCreateMissingTrails() {
    const std::vector<Trail*> added = UpdateTrailList();
    if (added.empty()) return false;
    // The pointers in added survive the sort, which moves the owning pointers and not the trails.
    SortTrails();
    StartTrails(added);
    return true;
}

// Highest score first; equal scores keep the order in which they were added.
void MagnetItem::SortTrails() {
    std::stable_sort(_trails.begin(), _trails.end(),
                     [](const auto& a, const auto& b) { return a->OrderScore > b->OrderScore; });
}

// With the interval of 0.08 s, three rays start at once, after 0.08 s and after 0.16 s.
void MagnetItem::StartTrails(const std::vector<Trail*>& trails) const {
    for (size_t i = 0; i < trails.size(); ++i) trails[i]->StartTime = Time::Game() + double(i) * LineDelayInterval();
}

// ---- pulling ----

void MagnetItem::Execute(const ExecuteBy&) {
    // From here on CanFall is false, so the magnet stays where it is while its rays fly.
    SetWillBeRemoved(true);
    LevelActionService::Instance().OnMagnetItemExecuted.Raise(*this);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceShort);
    UpdateSorting(false);
    StopIdleSequence();

    // Sorting has to come before StartTrails, because a ray's start time follows from its place in
    // the list.
    _trails.clear();
    CreateTrails();
    SortTrails();
    std::vector<Trail*> trails;
    for (const auto& trail : _trails) trails.push_back(trail.get());
    StartTrails(trails);

    MagnetService::Instance().AddToExplodeList(*this);
    StateService& state = StateService::Instance();
    // Both are held until TriggerMagnetEffect has run the match.
    _effectLocks = LockHolds(state.LogicLock, state.InputLock);
    if (_animationController) _animationController->PlayActivateAnimation();
    PlayChildParticle(ActivateParticle);
    PlayAudio();
    IncreaseScore();
    LevelStrategyService::Instance().SpecialItemExecuted(*this);
}

// While a ray flies, this returns early. After that _explodeWaitTime runs: the warning effect
// comes at 0.175 s and the explosion at about 0.508 s. A cube that turns up during the wait gets a
// ray and holds the clock, which later goes on from where it stopped.
bool MagnetItem::UpdateExplosion() {
    bool isAnyFlying = false;  // rays that wait for their start don't count
    int reachedCount = 0;
    // Goes backwards, so that erasing a ray shifts only those already visited.
    for (size_t i = _trails.size(); i-- > 0;) {
        if (_trails[i]->Update(isAnyFlying)) {
            // Has to come first, since erasing destroys the trail.
            _trails[i]->UnlockCell();
            _trails.erase(_trails.begin() + ptrdiff_t(i));
        } else if (_trails[i]->IsRayReached()) {
            ++reachedCount;
        }
    }
    // Looks for late cubes before the last ray arrives, so that the rays go on without a pause.
    if (reachedCount != _cacheLineReachedCount && reachedCount >= int(_trails.size()) - 1) {
        // Stored before the search, so that an unchanged count doesn't scan the grid again here on
        // each frame. With 5 rays it searches when 4 have arrived and again at 5.
        _cacheLineReachedCount = reachedCount;
        if (TryToCreateMissingTrails()) return false;
    }
    // The grid is scanned only when nothing is flying, but then on every frame of the wait.
    if (isAnyFlying || TryToCreateMissingTrails()) return false;

    _explodeWaitTime += Time::Delta();
    if (_explodeWaitTime >= BeforeExplodeParticleTime && !_beforeExplodeParticlePlayed) {
        _beforeExplodeParticlePlayed = true;
        PlayParticle(BeforeExplodeParticle, _targetMatchType);
        AudioService::Instance().Play(AudioTag::Item_Magnet_Sweep, AudioPlayMode::Frame);
    }
    if (_explodeWaitTime < ExplodeTime) return false;

    TriggerMagnetEffect();
    PlayParticle(ExplosionParticle, _targetMatchType);
    AddExplosionScore();
    // The cells stay locked until the cubes have been taken.
    for (const auto& trail : _trails) trail->UnlockCell();
    StopLoopAudio();
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceShort);
    AudioService::Instance().Play(AudioTag::Item_Magnet_Explosion, AudioPlayMode::Frame);
    return true;
}

void MagnetItem::TriggerMagnetEffect() {
    std::vector<ItemBase*> cubes;
    for (const auto& trail : _trails) {
        // A target may have gone since its ray arrived; it then gets no flash and no place in the
        // match.
        ItemBase* const cube = trail->IsTargetThere() ? trail->TargetItem.Get() : nullptr;
        if (!cube) continue;
        cubes.push_back(cube);
        if (ParticleController* const flash = SpawnParticle(CollectParticle)) {
            flash->Object()->SetPosition(cube->Object()->Position());
            flash->SetColor(_targetMatchType);
            flash->Play();
        }
    }
    // Also runs with an empty list, when no target is left.
    std::make_shared<MagnetMatchGroup>(std::move(cubes), _targetMatchType)->Execute();
    _effectLocks.Release();
    LevelGoalService::Instance().TryDecreaseGoal(GoalType);
}

void MagnetItem::AddExplosionScore() const { AddPlaneMachineScore(1, PlaneProgressParticleStartDelay); }

// ---- sounds ----

void MagnetItem::PlayAudio() {
    AudioService& audio = AudioService::Instance();
    if (_audioSource)
        audio.PlayExternal(_audioSource.Get(), AudioTag::Item_Magnet_Activation, false);
    else
        _audioSource = audio.CreateAndPlayExternal(Object(), AudioTag::Item_Magnet_Activation, false);
    _activationSoundActive = true;
    // Without a clip the length is 0, and the loop follows without that wait.
    const double length = _audioSource && _audioSource->Clip() ? _audioSource->Clip()->Length() : 0;
    StartRoutine([this, length]() -> Routine {
        co_await Seconds(length);
        // Asked again after the wait, because StopLoopAudio may have run meanwhile; the loop would
        // then start on a magnet that is done.
        if (_activationSoundActive && _audioSource)
            AudioService::Instance().PlayExternal(_audioSource.Get(), AudioTag::Item_Magnet_ActivationLoop, true);
    });
}

void MagnetItem::StopLoopAudio() {
    // Cleared even when there is no source, which keeps a pending PlayAudio routine from starting
    // the loop.
    _activationSoundActive = false;
    AudioSource* const source = _audioSource.Get();
    if (!source) return;
    if (AudioService* const audio = AudioService::Find()) audio->RemoveExternal(source);
    ::Destroy(source);
    _audioSource = nullptr;
}

// ---- waiting ----

void MagnetItem::PlayIdleSequence(MagnetItemIdleEffect& effect) {
    if (!_animationController || !_animationController->IsReadyToPlayIdleParticle()) return;
    if (Random::Integer(0, 2) == 0) return _animationController->PlayIdleAnimation();
    // Remembered so that StopIdleSequence can end the shine early; the hop leaves nothing to
    // remember.
    _idleEffect = &effect;
    effect.PlayMagnetShine(_targetMatchType, RelativeContainer(),
                           {Sorting.LayerId, Sorting.Order + int(_spriteRenderers.size())});
}

void MagnetItem::StopIdleSequence() {
    if (_idleEffect) _idleEffect->Kill();
    _idleEffect = nullptr;
}

// ---- teardown ----

void MagnetItem::OnBeforeRemove() {
    if (_animationController) _animationController->Stop();
    StopIdleSequence();
    // After a full explosion this finds no source and returns. It matters for a magnet that is
    // removed before its end.
    StopLoopAudio();
    SpecialItem::OnBeforeRemove();
}

void MagnetItem::DestroyItem() {
    for (const auto& trail : _trails) trail->Remove();
    _trails.clear();
    _covers.clear();
    SpecialItem::DestroyItem();
}

void MagnetItem::OnRecycle() {
    SpecialItem::OnRecycle();
    // Left over, this time would make the next use explode as soon as its rays arrive, with no
    // wait.
    _explodeWaitTime = 0;
    _beforeExplodeParticlePlayed = false;
    _trailSelectionOrder = 0;
    _cacheLineReachedCount = 0;
}

/*
 * Runs the cube from its looks to its last flight. A hit goes through Execute to Remove, which
 * checks for an open goal, then for a glove or wall of the cube's colour, and otherwise leaves the
 * cube to the base class. A flight keeps the cube alive with DestroyOnRemove off until its end
 * callback calls DestroyItem. The wiggle, glow and merge effects run beside this and are killed
 * before the cube returns to the pool.
 */
#include "items/CubeItem.h"

#include "analytics/LevelStatistics.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/loading/LevelDataService.h"
#include "board/obstacles/GloveItemControllerService.h"
#include "board/obstacles/WallItemControllerService.h"
#include "board/planes/PlanePriorityData.h"
#include "engine/render/SpriteRenderer.h"
#include "items/FloorItem.h"
#include "items/collect/CollectorCollectAnimation.h"
#include "items/collect/CubeCollectAnimation.h"
#include "items/effects/ColoredParticleController.h"
#include "items/obstacles/collectors/ICollectorItem.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"
#include "protocol/level/LevelData.pb.h"

REGISTER_COMPONENT(CubeItem);

void CubeItem::Describe(Description<CubeItem>& d) { d.Base<ItemBase>(); }

void CubeItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetMatchType(::MatchType(itemData.color()));
    // The base call has just made a new ItemFall, so the cube must subscribe again. A cube that
    // starts to fall loses its hint.
    _fallStarted = ItemFall->OnFallStarted.Subscribe([this] { UpdateHint(0); });
    // OnSpawn clears the item's own events, so Initialize has to run after it for this to last.
    _removed = OnRemove.Subscribe([this] { _collectToSpecialItemSequence.Kill(KillMode::Complete); });
}

// ---- looks ----

void CubeItem::SetMatchType(::MatchType matchType) {
    MatchType = matchType;
    GoalType = GoalTypeExtensions::ToGoalType(matchType);
    ShowLook(Plain);
}

void CubeItem::ShowLook(Look look) {
    _look = look;
    constexpr int Colors = 6;
    // Colours count from 1 within a block. BombHint with colour 3 gives 2 * 6 + 3 - 1 = 14, and
    // Plain with colour 1 gives 0.
    const Asset<Sprite> sprite = ItemResourcesObject()->GetSprite(int(look) * Colors + int(MatchType) - 1);
    _spriteRenderers[Body]->SetSprite(sprite);
    _spriteRenderers[Glow]->SetSprite(sprite);
}

void CubeItem::UpdateHint(int hintSize) {
    if (!LevelStrategyService::Instance().ShouldShowCubeMatchHints()) return;
    // A group of 6 gives RocketHint, 7 gives BombHint and 9 gives MagnetHint; below 5 the cube
    // looks plain.
    const Look look = hintSize >= 9 ? MagnetHint : hintSize >= 7 ? BombHint : hintSize >= 5 ? RocketHint : Plain;
    IsHinted = look != Plain;
    if (look != _look) ShowLook(look);
}

// ---- hits ----

bool CubeItem::IsSmokeSubParticleDisabled(ExecuteType executeType) {
    switch (executeType) {
        case ExecuteType::Rocket:
        case ExecuteType::DoubleRocket:
        case ExecuteType::BombRocket:
        case ExecuteType::MagnetRocket:
        case ExecuteType::PlaneRocket: return true;
        default: return false;
    }
}

void CubeItem::PlayExplodeParticle(ExecuteType executeType) {
    ParticleController* particle = nullptr;
    // On a reflex level, cubes of the target colour burst with the party's own particle.
    if (LevelDataService::Instance().LevelType == LevelType::Reflex &&
        LevelReflexPartyService::Instance().TargetMatchType == MatchType)
        particle = SpawnParticle(LevelReflexPartyService::Instance().SuccessParticle);
    else
        particle = SpawnParticle(ExplodeParticle);
    if (!particle) return;
    particle->SetColor(MatchType);
    // Other particle types pass unchanged. The smoke has to be off before Play starts the effect.
    if (auto* const cubeParticle = dynamic_cast<CubeItemParticleController*>(particle);
        cubeParticle && IsSmokeSubParticleDisabled(executeType))
        cubeParticle->DisableSmokeSubParticle();
    particle->Play();
}

void CubeItem::Execute(const ExecuteBy& executeBy) {
    // A cube that merges into a special item doesn't burst.
    if (executeBy.ExecuteType != ExecuteType::Self) PlayExplodeParticle(executeBy.ExecuteType);
    ItemBase::Execute(executeBy);
    if (ExecutionService::IsMagnetRelated(executeBy.ExecuteType))
        LevelStatistics::Instance().CubeExecutedByMagnet(executeBy.ExecuteType);
}

void CubeItem::Remove() {
    if (!ScopeManager::IsLevelSessionExists()) return ItemBase::Remove();
    // Copied because the base removal may recycle the cube before the statistics are written.
    const ::MatchType color = MatchType;
    LevelGoalService& goals = LevelGoalService::Instance();
    const bool fliesToGoal =
        DestroyOnRemove && goals.DoesGoalExist(GoalType) && !goals.IsGoalCompleted(GoalType, false);
    // An open goal comes before a collector. If DestroyOnRemove was already off, neither flight
    // starts and the cube stays with whoever turned it off.
    const bool fliesToItem = DestroyOnRemove && !fliesToGoal && IsCollectable();
    // Stops ItemBase::Remove from recycling the cube, which would also reset the collect settings
    // that the flight is about to read.
    if (fliesToGoal || fliesToItem) DestroyOnRemove = false;
    ItemBase::Remove();
    if (fliesToGoal) StartCollectToGoal();
    if (fliesToItem) StartCollectToItem();
    LevelStatistics::Instance().CubeExecuted(color);
}

// ---- flight to the goal ----

void CubeItem::SetCollectSettings(float collectDelay, bool canCreateSpecialItem,
                                  std::shared_ptr<CubeCollectAnimationSettings> settings) {
    _collectDelay = collectDelay;
    _canCreateSpecialItem = canCreateSpecialItem;
    _cubeCollectAnimationSettings = std::move(settings);
}

bool CubeItem::IsCollectable(::MatchType color) {
    return WallItemControllerService::Instance().CanBeCollected(color) ||
           GloveItemControllerService::Instance().CanBeCollected(color);
}

void CubeItem::StartCollectToGoal() {
    KillAnimationSequences();
    LevelGoalService& goals = LevelGoalService::Instance();
    // The goal is lowered at the start with the delayed option. isCounted remembers whether this
    // cube was counted, so that its landing settles only a count it made.
    const bool isCounted = goals.DecreaseGoal(GoalType, {.delayed = true});
    ChangeSorting(SortingService::Instance().GetSortingForCollection());
    const auto animation = std::make_shared<CubeCollectAnimation>(Object(), Sorting.Order, _collectDelay,
                                                                  _canCreateSpecialItem, _cubeCollectAnimationSettings);
    animation->TryPlayCollectAnimation(
        goals.GetGoalDisplayPosition(GoalType),
        [this, isCounted] {
            if (isCounted) LevelGoalService::Instance().DecreaseDelayedCollectCount(GoalType);
            DestroyItem();
        },
        [this] { DestroyItem(); });
}

void CubeItem::StartCollectToItem() {
    const GloveItemControllerService& gloves = GloveItemControllerService::Instance();
    // Call only while IsCollectable() holds, because the collector is used without a check. A
    // glove takes precedence over a wall.
    ICollectorItem* const collector = gloves.CanBeCollected(MatchType)
                                          ? gloves.GetActiveItem(MatchType)
                                          : WallItemControllerService::Instance().GetActiveItem(MatchType);
    collector->StartCollectingItem();
    ChangeSorting(SortingService::Instance().GetSortingForCollection());
    const auto animation = std::make_shared<CollectorCollectAnimation>(
        Object(), Sorting.Order, _collectDelay, _canCreateSpecialItem, _cubeCollectAnimationSettings);
    animation->TryPlayCollectAnimation(
        collector->CollectTargetPosition(),
        [this, collector = Ref<ICollectorItem>(collector)] {
            DestroyItem();
            // The collector may be gone by the time the cube lands, so the Ref is checked.
            if (collector) collector->OnItemCollectCompleted();
        },
        [this] { DestroyItem(); });
}

// The short way to a goal: it is lowered at once, with no flight and no delayed count.
void CubeItem::DecreaseGoalAndDestroy() {
    KillAnimationSequences();
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    DestroyItem();
}

// Unlike Remove, this leaves out the base removal, and a goal that is already complete still draws
// the cube.
void CubeItem::TryToCollectOrDestroy() {
    if (LevelGoalService::Instance().DoesGoalExist(GoalType))
        StartCollectToGoal();
    else if (IsCollectable())
        StartCollectToItem();
    else
        DestroyItem();
}

void CubeItem::DestroyItem() { PoolingExtensions::Recycle(*this); }

// ---- effects ----

void CubeItem::PlayCollectToSpecialItem(float endAlpha, float duration) {
    SpriteRenderer* const flash =
        Instantiate(ResourcesService::Instance().GetTemplate<SpriteRenderer>("ItemEffects/CubeToSpecialItemCollect"),
                    RelativeContainer());
    if (!flash) return;
    flash->SetLayerId(Sorting.LayerId);
    flash->SetOrder(Sorting.Order + 1);
    flash->Object()->SetLocalPosition(Vec2(0, 0.096f));
    // Killing the earlier sequence also destroys its flash through OnKill, so two never overlap.
    _collectToSpecialItemSequence.Kill();
    _collectToSpecialItemSequence = Sequence(this);
    _collectToSpecialItemSequence.Append(FadeTo(flash, endAlpha, duration));
    // Hung on the kill, so a sequence that is cut short leaves no flash behind.
    _collectToSpecialItemSequence.OnKill([flash = Ref<SpriteRenderer>(flash)] {
        if (flash) Destroy(flash->Object());
    });
}

void CubeItem::PlayMagnetWiggleAnimation() {
    _magnetWiggleSequence.Kill();
    SceneObject* const container = RelativeContainer();
    _magnetWiggleSequence = Sequence(this);
    // One swing takes 0.05 + 0.1 + 0.05 = 0.2 seconds and ends upright, so the loops join without
    // a jump.
    _magnetWiggleSequence.Append(RotateTo(container, 7, 0.05f))
        .Append(RotateTo(container, -7, 0.1f))
        .Append(RotateTo(container, 0, 0.05f));
    // The loop has no end of its own. KillAnimationSequences stops it, and the callback sets the
    // container straight from whatever angle it had.
    _magnetWiggleSequence.SetEase(Ease::OutQuad).SetLoops(Forever).OnKill([container = _relativeContainer] {
        if (container) container->SetLocalRotation(0);
    });
}

static float GlowAlpha(MatchType color) {
    switch (color) {
        case MatchType::Red:
        case MatchType::Blue:
        case MatchType::Orange: return 0.3f;
        case MatchType::Yellow:
        case MatchType::Green:
        case MatchType::Purple: return 0.2f;
        default: return 0;
    }
}

void CubeItem::PlayGlowAnimation() {
    // Must come before SetEnabled(true): killing an earlier glow runs HideGlow, which turns the
    // renderer off.
    _glowSequence.Kill();
    SpriteRenderer* const glow = _spriteRenderers[Glow].Get();
    glow->SetEnabled(true);
    _glowSequence = Sequence(this);
    _glowSequence.Append(FadeTo(glow, GlowAlpha(MatchType), 0.25f)).Append(FadeTo(glow, 0, 0.25f));
    _glowSequence.SetEase(Ease::Linear).SetLoops(Forever).OnKill([this] { HideGlow(); });
}

void CubeItem::HideGlow() {
    SpriteRenderer* const glow = _spriteRenderers[Glow].Get();
    if (!glow) return;
    glow->SetColor(Color::Clear());
    glow->SetEnabled(false);
}

void CubeItem::KillAnimationSequences() {
    // Each kill runs the sequence's OnKill, which resets the rotation, the glow or the flash.
    _magnetWiggleSequence.Kill();
    _glowSequence.Kill();
    _collectToSpecialItemSequence.Kill();
    // The particle may have been recycled and reused on another cube.
    if (MagnetTrailReachedParticle && MagnetTrailReachedParticle->Object()->IsBelow(Object()))
        PoolingExtensions::Recycle(*MagnetTrailReachedParticle);
    MagnetTrailReachedParticle = nullptr;
}

// ---- plane missiles ----

bool CubeItem::PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) {
    const Cell* const cell = LogicalCell();
    // The floor is told of the missile too, but its answer is dropped; the result is the cube's
    // own.
    if (FloorItem* const floor = cell ? cell->FloorItem() : nullptr) floor->PlaneMachineHitAndPreHitCheck(missile);
    return ItemBase::PlaneMachineHitAndPreHitCheck(missile);
}

// Two different items that both serve an available goal are enough here, whatever the neighbour
// cell's priority. Otherwise, and for an empty cell, the priority threshold decides. Parts of the
// same master item give false.
bool CubeItem::PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) {
    ItemBase* const neighbor = neighborCell.LogicalItem();
    if (neighbor && neighbor->MasterItem() == MasterItem()) return false;
    const LevelGoalService& goals = LevelGoalService::Instance();
    if (goals.IsGoalAvailable(GoalType) && neighbor && goals.IsGoalAvailable(neighbor->GoalType)) return true;
    return neighborCell.PlanePriorityData->IsOverTreshold;
}

// ---- lifecycle ----

void CubeItem::OnSpawn() {
    ItemBase::OnSpawn();
    Object()->SetLocalScale(1);
    SceneObject* const container = RelativeContainer();
    container->SetLocalPosition(Vec3());
    container->SetLocalRotation(0);
    container->SetLocalScale(1);
}

// Runs when the cube is recycled or destroyed, not when a flight begins, so the flight can still
// use its settings.
void CubeItem::OnBeforeRemove() {
    KillAnimationSequences();
    ResetCollectSettings();
    ItemBase::OnBeforeRemove();
}

void CubeItem::OnRecycle() {
    ItemBase::OnRecycle();
    // This event belongs to ItemFall, which outlives recycling until the next Initialize, so
    // clearing the item's own events doesn't end it.
    _fallStarted.End();
    HideGlow();
}

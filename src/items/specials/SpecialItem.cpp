#include "items/specials/SpecialItem.h"

#include "analytics/LevelStatistics.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/grid/Cell.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "data/inventory/InventoryType.h"
#include "engine/render/SpriteRenderer.h"
#include "level/strategies/LevelStrategyService.h"

static constexpr float HintParticleFadeOutSpeed = 3;

void SpecialItem::Describe(Description<SpecialItem>& d) { d.Base<ItemBase>(); }

void SpecialItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    MatchType = ::MatchType::Special;
}

// ---- hits ----

void SpecialItem::SetWillBeRemoved(bool willBeRemoved) {
    ItemBase::SetWillBeRemoved(willBeRemoved);
    if (!willBeRemoved) return;
    MatchType = ::MatchType::None;
    StopHintParticle();  // hint updates skip items that can't match
}

bool SpecialItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.ExecuteClass != ExecuteClass::Match && ItemBase::IsExecutionConditionsMet(executeBy);
}

void SpecialItem::IncreaseScore() {
    if (!GeneratedByAnotherItem) ItemBase::IncreaseScore();
}

void SpecialItem::AddPlaneMachineScore(int score, float particleDelay) const {
    PlaneMachineGeneratorService::Instance().AddScore(Object()->Position(), score, particleDelay, true);
}

void SpecialItem::Remove() {
    if (PopulateType == ::PopulateType::PrelevelSelection && ScopeManager::IsLevelSessionExists()) {
        const InventoryType booster = InventoryTypeUtil::GetInventoryType(ItemType, false);
        LevelStatistics::Instance().PrelevelBoosterUsed(booster);
        LevelStatistics::Instance().SendBoosterUse(LevelStatistics::GetInventoryItemName(booster), true);
    }
    ItemBase::Remove();
}

void SpecialItem::OnPopFromExceptionalItemList() {
    ItemBase::OnPopFromExceptionalItemList();
    if (!WillBeRemoved()) LeaveToPlayer();  // a combo that made it has lost track of it
}

// ---- the cells of a combo ----

void SpecialItem::SetComboCells(std::vector<Cell*> cells) { _comboCells = std::move(cells); }

void SpecialItem::UnlockComboCells() {
    for (Cell* const cell : TakeComboCells()) cell->FallLockCounter.Decrease();
}

// ---- creation ----

void SpecialItem::PlayItemCreatedAnimation(float duration) {
    UpdateCreationSorting(duration);
    PlayCreationAnimation();
}

void SpecialItem::UpdateCreationSorting(float duration) {
    KillWaitAndStopSortingOverrideTask();
    IsInCreation = true;
    UpdateSorting(false);
    const auto end = [self = Ref<SpecialItem>(this)] {
        if (self) self->OnWaitAndStopSortingOverrideEnd();
    };
    const auto wait = [duration]() -> Routine { co_await Seconds(duration); };
    _waitAndStopSortingOverrideTask = ScopeManager::LevelSessionScope()->CreateTask(wait, false, end, end);
    _waitAndStopSortingOverrideTask->Start();
}

void SpecialItem::KillWaitAndStopSortingOverrideTask() {
    if (const auto task = _waitAndStopSortingOverrideTask) task->Destroy();
}

void SpecialItem::OnWaitAndStopSortingOverrideEnd() {
    _waitAndStopSortingOverrideTask = nullptr;
    IsInCreation = false;
    if (!Removed) UpdateSorting(false);
}

void SpecialItem::AddPrelevelTrail(float scale) {
    const auto trail = ResourcesService::Instance().GetTemplate<SceneObject>(PrelevelTrailPath);
    if (!trail) return;
    _prelevelTrail = Instantiate(trail, _spriteRenderers[0]->Object());
    _prelevelTrail->SetLocalPosition(Vec3());
    _prelevelTrail->SetLocalScale(scale);
}

// ---- effects on the item ----

ParticleController* SpecialItem::PlayParticle(const std::string& path) {
    ParticleController* const particle = PoolingExtensions::Spawn(
        ResourcesService::Instance().GetTemplate<ParticleController>(path), RelativeContainer());
    if (!particle) return nullptr;
    _pooledChildParticles.emplace_back(particle);  // the item may be used before it ends
    particle->Play();
    return particle;
}

void SpecialItem::PlayMergeParticle() { PlayParticle("ItemParticles/MergeToSpecialItemParticle"); }
void SpecialItem::PlayBoosterCreateParticle() { PlayParticle("ItemParticles/CreateBoosterSpecialItemParticle"); }
void SpecialItem::PlayDirectorsFavorBoosterCreateParticle() {
    PlayParticle("ItemParticles/CreateDirectorsFavorBoosterSpecialItemParticle");
}

ParticleController* SpecialItem::PlayDirectorsFavorBoosterTrailParticle() {
    _baseTrailParticle = PlayParticle("ItemParticles/DirectorsFavorSpecialItemTrailParticle");
    return _baseTrailParticle.Get();
}

void SpecialItem::StopTrailParticle() {
    if (!_baseTrailParticle) return;
    _baseTrailParticle->Object()->SetParent(ScopeManager::LevelSessionScope()->ScopeObject());
    _baseTrailParticle->StopEmitting();
    _baseTrailParticle = nullptr;
}

void SpecialItem::AddPooledChildParticle(ParticleController& particle) {
    particle.Object()->SetParent(RelativeContainer(), Keep::Nothing);
    _pooledChildParticles.emplace_back(&particle);
}

ParticleController* SpecialItem::PlayChildParticle(int index) {
    ParticleController* const particle = SpawnParticle(index);
    if (!particle) return nullptr;
    AddPooledChildParticle(*particle);
    particle->Play();
    return particle;
}

/// A finished particle may have been reused by another item.
static void RecycleIfBelow(const Ref<ParticleController>& particle, const SceneObject* item) {
    if (particle && particle->Object()->IsBelow(item)) PoolingExtensions::Recycle(*particle);
}

void SpecialItem::RecyclePooledChildParticles() {
    for (const Ref<ParticleController>& particle : std::exchange(_pooledChildParticles, {}))
        RecycleIfBelow(particle, Object());
}

// ---- hint ----

void SpecialItem::UpdateHint(int hintSize) {
    if (!LevelStrategyService::Instance().ShouldShowSpecialMatchHints()) return;
    const bool isHinted = hintSize >= 2 && !WillBeRemoved();
    if (isHinted == IsHinted) return;
    IsHinted = isHinted;
    if (!isHinted) {
        StopHintParticle();
        return UpdateSorting(false);
    }
    if (!HasHintParticle())
        _hintParticle = PoolingExtensions::Spawn(
            ResourcesService::Instance().GetTemplate<ParticleController>("ItemParticles/SpecialItemComboHintParticle"),
            Object());
    if (_hintParticle) {
        _hintParticle->System()->SetSimulationSpeed(1);
        _hintParticle->Play();
    }
    UpdateSorting(false);
}

/// The last particle may still be fading, or may have been recycled.
bool SpecialItem::HasHintParticle() const { return _hintParticle && _hintParticle->Object()->IsBelow(Object()); }

void SpecialItem::StopHintParticle() {
    if (!HasHintParticle()) return;
    _hintParticle->System()->SetSimulationSpeed(HintParticleFadeOutSpeed);
    _hintParticle->StopEmitting();
}

void SpecialItem::MoveHintParticleToLayer(int layerId) {
    if (!HasHintParticle()) return;
    for (Sortable* const renderer : _hintParticle->Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        renderer->SetLayerId(layerId);
}

void SpecialItem::UpdateSorting(bool forced) {
    ItemBase::UpdateSorting(forced);
    if (forced) MoveHintParticleToLayer(Sorting.LayerId);
}

void SpecialItem::SetTutorialHighlightSorting() {
    ItemBase::SetTutorialHighlightSorting();
    MoveHintParticleToLayer(Sorting.LayerId);
}

// ---- teardown ----

void SpecialItem::DestroyItem() { PoolingExtensions::Recycle(*this); }

void SpecialItem::OnRecycle() {
    ItemBase::OnRecycle();
    KillWaitAndStopSortingOverrideTask();  // it would otherwise interfere when this object is reused
    IsInCreation = IsHinted = GeneratedByAnotherItem = IsTutorialItem = false;
    PopulateType = ::PopulateType::Match;
    ComboPlaneMachineScore = ComboExtraItemScore = 0;
    _comboCells.clear();
    _effectLocks.Release();
    MoveHintParticleToLayer(SortingLayerUtils::GameplayLayerId);
    if (HasHintParticle()) PoolingExtensions::Recycle(*_hintParticle);
    _hintParticle = nullptr;
    RecycleIfBelow(_baseTrailParticle, Object());
    _baseTrailParticle = nullptr;
    RecyclePooledChildParticles();
    if (SceneObject* const trail = _prelevelTrail.Get()) ::Destroy(trail);
    _prelevelTrail = nullptr;
}

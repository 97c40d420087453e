#include "items/combos/MagnetItemReplacerComboItem.h"

#include "analytics/LevelStatistics.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/LevelActionService.h"
#include "board/grid/Cell.h"
#include "board/loading/ItemBuilder.h"
#include "items/CeilItem.h"
#include "protocol/level/ItemData.pb.h"

static constexpr float WaitBeforeTrailTriggerStarts = 0.3f;

/// Sends rays to the cubes of its colour and to the cells that it was merged from.
void MagnetItemReplacerComboItem::CreateTrails() {
    MagnetItem::CreateTrails();
    for (Cell* const cell : ComboCells()) AddTrail(*cell).IsCellTarget = true;
}

// ---- a ray arrives ----

void MagnetItemReplacerComboItem::ComboItemTrail::PlaySpecializedEffects() {
    std::optional<Vec3> fallsFrom;
    ItemBase* const target = TargetItem.Get();
    if (IsCellTarget) {
        TargetCell->SetLogicalItem(nullptr);
    } else if (target) {
        if (target->ItemFall->IsFalling()) fallsFrom = target->GetLocalPosition();
        if (target->ItemType == ItemType::CubeItem)
            LevelStatistics::Instance().CubeExecutedByMagnet(ExecutionService::GetMagnetExecuteType(_magnet.ItemType));
        LevelActionService::Instance().OnItemReplaced.Raise(*target, ItemType::MagnetItem);
        target->Remove();
    }
    MakeSpecialItem(fallsFrom);
}

void MagnetItemReplacerComboItem::ComboItemTrail::MakeSpecialItem(std::optional<Vec3> fallsFrom) {
    auto* const item =
        dynamic_cast<SpecialItem*>(ItemBuilder::Instance().CreateItemInCell(*TargetCell, ItemToMake(), fallsFrom));
    TargetItem = item;
    if (!item) return;
    TargetItemInstanceId = item->InstanceId;
    item->MatchType = ::MatchType::None;
    item->GeneratedByAnotherItem = true;
    Prepare(*item);
    item->PlayCreatedFromMagnetAnimation();
    for (const char* path :
         {"ItemParticles/MagnetComboRayReachedParticle", "ItemParticles/MagnetComboAfterRayReachedParticle"}) {
        ParticleController* const particle = PoolingExtensions::Spawn(
            ResourcesService::Instance().GetTemplate<ParticleController>(path), item->RelativeContainer());
        if (!particle) continue;
        item->AddPooledChildParticle(*particle);
        particle->Play();
    }
}

// ---- triggering the new items ----

namespace {
/// The combo itself has left the board by the time its items go off.
struct MadeItem {
    Ref<ItemBase> item;
    uint32_t instanceId;
    GridPoint coordinate;
    bool IsThere() const { return item && !item->Removed && item->InstanceId == instanceId; }
};
}  // namespace

static void Trigger(const MadeItem& made) {
    const ExecuteBy hit(ExecuteType::MagnetTrigger, ExecuteClass::Automated);
    if (Cell* const cell = made.item->PhysicalCell()) {
        if (cell->CeilItem()) cell->CeilItem()->TryExecute(hit);
        cell->TryExecutePhysicalItem(hit);
    }
    // Items that were covered or still above the board are left for the player to trigger. A ray that came too late has
    // left its cube as it was.
    auto* const left = made.IsThere() ? dynamic_cast<SpecialItem*>(made.item.Get()) : nullptr;
    if (left && !left->WillBeRemoved()) left->LeaveToPlayer();
}

void MagnetItemReplacerComboItem::TriggerMagnetEffect() {
    std::vector<MadeItem> items;
    for (const auto& trail : _trails)
        items.push_back({trail->TargetItem, trail->TargetItemInstanceId, trail->TargetCell->Coordinate});
    std::stable_sort(items.begin(), items.end(), [](const MadeItem& a, const MadeItem& b) {
        return a.coordinate.y != b.coordinate.y ? a.coordinate.y > b.coordinate.y : a.coordinate.x < b.coordinate.x;
    });
    // The task outlives this item, so it takes the locks over.
    const auto locks = std::make_shared<LockHolds>(std::move(_effectLocks));
    ScopeManager::LevelSessionScope()->CreateTask(
        [items, locks, cells = TakeComboCells(), pause = WaitBetweenComboTrails()]() -> Routine {
            co_await Seconds(WaitBeforeTrailTriggerStarts);
            for (Cell* const cell : cells) cell->FallLockCounter.Decrease();
            for (const MadeItem& made : items) {
                if (!made.IsThere()) continue;
                Trigger(made);
                if (pause > 0) co_await Seconds(pause);
            }
            locks->Release();
        });
}

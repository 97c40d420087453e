/*
 * Makes the extra cells of a giant item behave as the item itself: questions about falling,
 * boosters and missiles go straight to the master, and hits go through the master's `TryExecute`.
 * The can toss variant tests a hit on the placeholder instead and then calls `TriggerExecute`,
 * which skips the master's test.
 */
#include "items/giants/PlaceholderItem.h"

#include "items/giants/GiantItem.h"

REGISTER_COMPONENT(PlaceholderItem);
REGISTER_COMPONENT(CanTossPlaceholderItem);

void PlaceholderItem::Initialize(::GiantItem& masterItem) {
    _giantItem = &masterItem;
    ItemType = masterItem.ItemType;
    IsPlaceholderItem = true;
    ItemFall = InitializeItemFall();
    // The master's `ItemFall` is dereferenced here, so it must exist before the placeholders are
    // initialized.
    ItemFall->OnFallStarted.CopyHandlersFrom(masterItem.ItemFall->OnFallStarted);
    ItemFall->OnFallEnded.CopyHandlersFrom(masterItem.ItemFall->OnFallEnded);
    ItemFall->OnHitFromTop.CopyHandlersFrom(masterItem.ItemFall->OnHitFromTop);
}

std::unique_ptr<::ItemFall> PlaceholderItem::InitializeItemFall() {
    return std::make_unique<PlaceholderItemFall>(*this);
}

ItemBase* PlaceholderItem::MasterItem() { return _giantItem; }
// One answer for the whole item, so that its cells can't disagree about falling.
bool PlaceholderItem::CanFall() const { return _giantItem->CanFall(); }
bool PlaceholderItem::CanBeInsideCellItem(int itemType) const { return _giantItem->CanBeInsideCellItem(itemType); }
bool PlaceholderItem::CanBeUsedHammerBooster() const { return _giantItem->CanBeUsedHammerBooster(); }
bool PlaceholderItem::CanBeUsedWreckingBallBooster() const { return _giantItem->CanBeUsedWreckingBallBooster(); }
bool PlaceholderItem::CanBeUsedDiceBooster() const { return _giantItem->CanBeUsedDiceBooster(); }
void PlaceholderItem::PlayWrongMoveAnimation() { _giantItem->PlayWrongMoveAnimation(); }

bool PlaceholderItem::PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) {
    return _giantItem->PlaneMachineHitAndPreHitCheck(missile);
}

bool PlaceholderItem::PlaneMachineFinalHitCheck(::PlanePriorityData& cellData) {
    return _giantItem->PlaneMachineFinalHitCheck(cellData);
}

bool PlaceholderItem::PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) {
    return _giantItem->PlaneMachineSelfNeighborScoreCheck(neighborCell);
}

void PlaceholderItem::Execute(const ExecuteBy& executeBy) { _giantItem->TryExecute(executeBy); }
void PlaceholderItem::ExecuteByGloveItem(const ExecuteBy& executeBy) { _giantItem->TryExecuteByGlove(executeBy); }

// ---- of a can toss ----

bool CanTossPlaceholderItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    // Bomb hits run the `ItemBase` test on this placeholder, past the override that accepts
    // everything. Other hits need only a placeholder that is not removed, which is checked here
    // because `TriggerExecute` tests nothing.
    return executeBy.ExecuteType == ExecuteType::Bomb ? ItemBase::IsExecutionConditionsMet(executeBy) : !Removed;
}

void CanTossPlaceholderItem::Execute(const ExecuteBy& executeBy) { GiantItem().TriggerExecute(executeBy); }

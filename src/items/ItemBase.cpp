/*
 * Carries an item through its life on the board: Initialize sets it up, cell links and stacking
 * place it, TryExecute filters hits, Remove takes it off, and OnRecycle or OnDestroy cleans up.
 * The logical cell is the one it belongs to, while the physical cell follows its position as it
 * moves. Links to the logical cell and between stacked items are kept on both sides, and their
 * setters change their own field first, so that a call coming back ends at once.
 */
#include "items/ItemBase.h"

#include "app/resources/ItemResourcesObject.h"
#include "app/ui/effects/ParticleController.h"
#include "app/util/InstanceIdUtil.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/planes/PlanePriorityData.h"
#include "device/AudioService.h"
#include "engine/core/Application.h"
#include "engine/render/SpriteRenderer.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"
#include "items/effects/FallDeformAnimation.h"
#include "items/effects/WrongMoveAnimation.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"

void ItemBase::Describe(Description<ItemBase>& d) {
    FIELD(_relativeContainer).Optional();
    FIELD(_spriteRenderers).Optional();
}

ItemBase::ItemBase() = default;
ItemBase::~ItemBase() = default;

void ItemBase::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    _resources = resources;
    ItemType = itemData.itemtype();
    GoalType = GoalTypeExtensions::ToGoalType(itemData);
    if (ItemFall)
        Application::Retire(std::move(ItemFall));  // left from the item's previous use, and possibly still on the stack
    ItemFall = InitializeItemFall();
    _executors.clear();
    SetLayerCount(1);
    _fallDeformAnimation = GetFallDeformAnimation();
    _wrongMoveAnimation = GetWrongMoveAnimation();
}

// Sets up only the looks: no ItemFall, goal or move animations are made.
void ItemBase::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    _resources = resources;
    IsTutorialItem = true;
}

std::unique_ptr<::ItemFall> ItemBase::InitializeItemFall() { return std::make_unique<::ItemFall>(*this); }
std::unique_ptr<FallDeformAnimation> ItemBase::GetFallDeformAnimation() {
    return std::make_unique<DefaultFallDeformAnimation>(*this);
}
std::unique_ptr<WrongMoveAnimation> ItemBase::GetWrongMoveAnimation() {
    return std::make_unique<DefaultWrongMoveAnimation>(*this);
}

// ---- cells ----

void ItemBase::SetLogicalCell(Cell* cell) {
    if (cell == _logicalCell) return;
    Cell* const previous = std::exchange(_logicalCell, cell);
    // Another item may have taken the previous cell already, and it must stay there.
    if (previous && previous->LogicalItemWithoutCeilItem() == this) previous->SetLogicalItem(nullptr);
    if (cell) {
        cell->SetLogicalItem(this);
        UpdateSorting(false);
    } else {
        OnRemoveFromGrid.Raise(previous, this, SnappingToCell);
        // Only leaving the grid drops the physical cell here. In a move between cells it changes
        // when the position does.
        SetPhysicalCell(nullptr);
    }
}

void ItemBase::SetPhysicalCell(Cell* cell) {
    if (!LogicalCell() && Removed) cell = nullptr;  // a removed item must not reoccupy the cell
    Cell* const previous = _physicalCell;
    // The same cell is taken again if it no longer lists this item.
    if (cell == previous && (!cell || cell->PhysicalItemWithoutCeilItem() == this)) return;
    if (previous) previous->ClearPhysicalItemIfSame(this);
    _physicalCell = cell;
    if (!cell) return;
    cell->SetPhysicalItem(this);
    // Compares the cover before and after the step: going from an open cell to a covered one
    // raises OnCeilItemSet, from one covered cell to another raises neither event.
    const bool wasCovered = previous && previous->CeilItem();
    if (cell->CeilItem() && !wasCovered)
        OnCeilItemSet.Raise();
    else if (!cell->CeilItem() && wasCovered)
        OnCeilItemRemoved.Raise();
    if (cell != previous && cell->FloorItem()) cell->FloorItem()->OnItemEnterCell.Raise();
}

// Null while the item falls, even if it has a logical cell.
Cell* ItemBase::CurrentCell() const { return ItemFall && ItemFall->IsFalling() ? nullptr : LogicalCell(); }

void ItemBase::SetLocalPosition(Vec3 position) {
    Object()->SetLocalPosition(position);
    // A stacked item takes its cell from the root's position, as its own is relative to its
    // parent. Removed items move without claiming a cell.
    if (!Removed) SetPhysicalCell(Level::Instance().Grid->Item(RootItem()->GetLocalPosition().XY()));
}

int ItemBase::GetVisualOrder() {
    const Cell* const cell = RootItem()->LogicalCell();
    return cell ? cell->Coordinate.y : 0;
}

// ---- stacking ----

ItemBase* ItemBase::RootItem() {
    ItemBase* item = this;
    while (item->_parentItem) item = item->_parentItem;
    return item;
}

ItemBase* ItemBase::LeafItem() {
    ItemBase* item = this;
    while (item->_childItem) item = item->_childItem;
    return item;
}

// Works as a pair with SetChildItem. For a.SetParentItem(b), a stores b, then b.SetChildItem(a)
// stores a and calls a.SetParentItem(b) again, which returns because nothing changes. So b raises
// OnChildItemSet before a raises OnParentItemSet.
void ItemBase::SetParentItem(ItemBase* parent) {
    if (parent == _parentItem) return;
    ItemBase* const previous = std::exchange(_parentItem, parent);
    if (previous && previous->_childItem == this) previous->SetChildItem(nullptr);
    if (parent) {
        parent->SetChildItem(this);
        Object()->SetParent(parent->RelativeContainer(), Keep::Nothing);
        UpdateSorting(false);
        OnParentItemSet.Raise();
    } else {
        // Keeps its place on screen while it moves under the grid's container, then sets the same
        // position again to find its physical cell as a root.
        Object()->SetParent(Level::Instance().Grid->Container.Get(), Keep::World);
        SetLocalPosition(GetLocalPosition());
    }
}

void ItemBase::SetChildItem(ItemBase* child) {
    if (child == _childItem) return;
    ItemBase* const previous = std::exchange(_childItem, child);
    if (previous && previous->_parentItem == this) previous->SetParentItem(nullptr);
    if (!child) return;
    child->SetParentItem(this);
    OnChildItemSet.Raise(child);
}

// Cuts both links directly, without events, reparenting or cell changes, for an item that is going
// away.
void ItemBase::ForgetStack() {
    if (_parentItem && _parentItem->_childItem == this) _parentItem->_childItem = nullptr;
    if (_childItem && _childItem->_parentItem == this) _childItem->_parentItem = nullptr;
    _parentItem = _childItem = nullptr;
}

// ---- hits ----

void ItemBase::TryExecute(const ExecuteBy& executeBy) {
    if (IsExecutionConditionsMet(executeBy)) Execute(executeBy);
}

void ItemBase::TryExecuteByGlove(const ExecuteBy& executeBy) {
    if (IsExecutionConditionsMetForGloveItem(executeBy)) ExecuteByGloveItem(executeBy);
}

// Skips the conditions, so earlier hits, Removed and WillBeRemoved don't stop it.
void ItemBase::ForcedExecute() { Execute(ExecuteBy(ExecuteType::Forced, ExecuteClass::User)); }

bool ItemBase::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    // TryAddExecutor comes last, so it is reached only by an item that isn't on its way out.
    return !Removed && !WillBeRemoved() && TryAddExecutor(executeBy);
}

void ItemBase::Execute(const ExecuteBy&) {
    IncreaseScore();
    Remove();
}

void ItemBase::IncreaseScore() { LevelScoreService::Instance().IncreaseScore(Score()); }

void ItemBase::Remove() {
    const bool isInSession = ScopeManager::IsLevelSessionExists();
    if (isInSession) LevelActionService::Instance().OnBeforeItemRemoved.Raise(*this);
    // Set before the cell is given up, because SetPhysicalCell turns away an item without a
    // logical cell only if it is marked as removed.
    Removed = true;
    Cell* const cell = LogicalCell();
    if (ItemBase* const child = _childItem; child && cell) {
        child->SetParentItem(nullptr);
        // The strategy takes over placing the child in this cell. This item's own _logicalCell
        // isn't cleared here; OnBeforeRemove does that later, and SetLogicalCell leaves the cell
        // alone if it lists another item by then.
        LevelStrategyService::Instance().SetChildItemToParentCell(*child, *cell);
        child->AddExecutors(_executors);  // the wave that freed the child must not hit it
        child->OnParentItemRemove.Raise();
        if (child->IsAlive()) OnChildItemRemoved.Raise(child);  // a freed bird may have gone at once
    } else {
        SetLogicalCell(nullptr);
    }
    if (isInSession) GoalTypeCountService::Instance().DecreaseGoalType(GoalType);
    if (DestroyOnRemove) DestroyItem();
    // The session is asked for again, since the calls above run other code. With DestroyOnRemove
    // on, listeners get an item that has already been through DestroyItem.
    if (ScopeManager::IsLevelSessionExists()) LevelActionService::Instance().OnAfterItemRemoved.Raise(*this);
}

void ItemBase::OnBeforeRemove() {
    // Raised here and not in Remove, so an item with DestroyOnRemove off reports it only once it
    // is recycled or destroyed.
    OnRemove.Raise();
    Removed = true;
    SetLogicalCell(nullptr);
    // Needed even after the line above, which returns early when the logical cell is already null.
    SetPhysicalCell(nullptr);
}

void ItemBase::DestroyItem() {
    // Detach a stacked item: it may belong to a pool and must not be destroyed with this object.
    if (_childItem) _childItem->Object()->SetParent(Object()->Parent(), Keep::World);
    ::Destroy(Object());
}

// ---- effects ----

ParticleController* ItemBase::SpawnParticle(const Template<ParticleController>& source) const {
    ParticleController* const particle =
        PoolingExtensions::Spawn(source, Level::Instance().Grid->ParticleContainer.Get());
    if (particle) particle->Object()->SetPosition(Object()->Position());
    return particle;
}

ParticleController* ItemBase::SpawnParticle(int index) const {
    return _resources ? SpawnParticle(_resources->GetParticle(index)) : nullptr;
}

void ItemBase::PlayParticle(int index, ::MatchType color) const { PlayParticleAt(index, Object()->Position(), color); }

void ItemBase::PlayParticleAt(int index, Vec3 position, ::MatchType color) const {
    ParticleController* const particle = SpawnParticle(index);
    if (!particle) return;
    particle->Object()->SetPosition(position);
    if (color != ::MatchType::None) particle->SetColor(color);
    particle->Play();
}

void ItemBase::PlayHitEffect(AudioTag sound, int particle, ::MatchType color) const {
    AudioService::Instance().Play(sound);
    PlayParticle(particle, color);
}

// ---- plane missiles ----

bool ItemBase::PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem*) { return ++IncomingPlaneMissileHit >= LayerCount(); }

// Cells of the same master item don't count; an empty neighbour does if its priority is over the
// threshold.
bool ItemBase::PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) {
    ItemBase* const neighbor = neighborCell.LogicalItem();
    return (!neighbor || neighbor->MasterItem() != MasterItem()) && neighborCell.PlanePriorityData->IsOverTreshold;
}

// ---- looks ----

void ItemBase::ChangeSorting(::Sorting sorting) {
    Sorting = sorting;
    // Renderers are stacked in list order: with Order 10, three of them get 10, 11 and 12.
    int order = sorting.Order;
    for (const Ref<SpriteRenderer>& renderer : _spriteRenderers) {
        renderer->SetLayerId(sorting.LayerId);
        renderer->SetOrder(order++);
    }
}

void ItemBase::UpdateSorting(bool forced) {
    // A tutorial highlight outlasts ordinary updates; a forced one ends it.
    if (_highlightedByTutorial && !forced) return;
    const ::Sorting sorting = SortingService::Instance().GetSorting(*this);
    if (forced || sorting != Sorting) ChangeSorting(sorting);
    _highlightedByTutorial = false;
}

void ItemBase::SetTutorialHighlightSorting() {
    ChangeSorting(SortingService::Instance().GetSortingForTutorialHighlight());
    _highlightedByTutorial = true;
}

void ItemBase::PlayWrongMoveAnimation() {
    if (_wrongMoveAnimation) _wrongMoveAnimation->PlayWrongMoveAnimation();
}

// ---- lifecycle ----

void ItemBase::OnMoveToExceptionalItemList() {
    Removed = true;
    SetLogicalCell(nullptr);
    SetPhysicalCell(nullptr);
    InstanceId = InstanceIdUtil::NextInstanceId();
}

void ItemBase::ClearEvents() {
    OnParentItemSet.Clear();
    OnParentItemRemove.Clear();
    OnChildItemSet.Clear();
    OnChildItemRemoved.Clear();
    OnCeilItemSet.Clear();
    OnCeilItemRemoved.Clear();
    OnRemove.Clear();
    OnRemoveFromGrid.Clear();
}

void ItemBase::OnSpawn() {
    // Drops listeners left from before, so anyone interested must subscribe after the spawn.
    ClearEvents();
    ShowItem(true);
    Removed = false;
    SetWillBeRemoved(false);
    SetReserved(false);
    DestroyOnRemove = true;
    SnappingToCell = false;
    _highlightedByTutorial = false;
}

void ItemBase::OnRecycle() {
    // Comes before ClearEvents, so that listeners still hear OnRemove.
    OnBeforeRemove();
    ForgetStack();
    _executors.clear();
    ClearEvents();
    // Initialize makes both anew. ItemFall stays, as it may still be running, and Initialize
    // retires it.
    _fallDeformAnimation = nullptr;
    _wrongMoveAnimation = nullptr;
}

void ItemBase::OnDestroy() {
    OnBeforeRemove();
    ForgetStack();
}

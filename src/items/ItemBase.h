#pragma once

#include <unordered_set>

#include "app/levels/MatchType.h"
#include "app/pool/Pooling.h"
#include "app/ui/Sorting.h"
#include "board/fall/ItemFall.h"
#include "board/match/ExecuteBy.h"
#include "items/ItemType.h"

class Cell;
class FallDeformAnimation;
class ItemResourcesObject;
class ParticleController;
class PlaneMissileSubItem;
class PlanePriorityData;
class SpriteRenderer;
class WrongMoveAnimation;
namespace Data::Level {
class ItemData;
}
enum class AudioTag;

/// Base of everything on a cell. Items are created and placed by `ItemBuilder` and hit through `TryExecute`, at most
/// once per wave. An item has two cells: the logical one owns it in the rules, and the physical one is where it is
/// drawn.
class ItemBase : public Component, public IPoolable {
public:
    static void Describe(Description<ItemBase>& d);
    ItemBase();
    ~ItemBase() override;

    virtual void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources);
    virtual void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources);

    int ItemType = 0;
    int GoalType = -1;
    ::MatchType MatchType = ::MatchType::None;
    std::unique_ptr<::ItemFall> ItemFall;
    bool IsPlaceholderItem = false;
    bool IsTutorialItem = false;
    bool Removed = false;         // has left the board logically
    bool DestroyOnRemove = true;  // cleared by items that fly away after removal
    bool SnappingToCell = false;  // waits in the fall engine's queue
    int IncomingPlaneMissileHit = 0;

    // ---- cells and stacking ----
    virtual Cell* LogicalCell() const { return _logicalCell; }
    virtual void SetLogicalCell(Cell* cell);
    virtual Cell* PhysicalCell() const { return _physicalCell; }
    virtual void SetPhysicalCell(Cell* cell);
    /// Returns the logical cell, or null while the item falls.
    Cell* CurrentCell() const;
    ItemBase* ParentItem() const { return _parentItem; }
    void SetParentItem(ItemBase* parent);
    ItemBase* ChildItem() const { return _childItem; }
    void SetChildItem(ItemBase* child);
    ItemBase* RootItem();
    ItemBase* LeafItem();
    /// Returns the giant item for a placeholder, and the item itself otherwise.
    virtual ItemBase* MasterItem() { return this; }
    virtual void SetLocalPosition(Vec3 position);
    virtual Vec3 GetLocalPosition() const { return Object()->LocalPosition(); }

    // ---- hits ----
    /// The only entry point for a hit.
    void TryExecute(const ExecuteBy& executeBy);
    void TryExecuteByGlove(const ExecuteBy& executeBy);
    void ForcedExecute();
    void AddExecutors(const std::unordered_set<int>& executors) {
        _executors.insert(executors.begin(), executors.end());
    }
    void ClearExecutors() { _executors.clear(); }
    /// True if the item is about to be removed and takes no further hits.
    virtual bool WillBeRemoved() const { return _willBeRemoved; }
    virtual void SetWillBeRemoved(bool willBeRemoved) { _willBeRemoved = willBeRemoved; }
    /// True if something in flight has reserved it as its target.
    virtual bool Reserved() const { return _reserved; }
    virtual void SetReserved(bool reserved) { _reserved = reserved; }
    virtual int LayerCount() const { return _layerCount; }
    virtual void Remove();
    virtual void TryToCollectOrDestroy() { DestroyItem(); }
    virtual void DestroyItem();

    // ---- questions the board asks ----
    virtual bool CanFall() const { return true; }
    virtual bool CanBeInsideCellItem(int itemType) const { return true; }
    virtual bool CanBeUsedHammerBooster() const { return true; }
    virtual bool CanBeUsedWreckingBallBooster() const { return true; }
    virtual bool CanBeUsedDiceBooster() const { return false; }
    virtual ItemLayer GetItemLayer() const { return ItemLayer::Main; }
    virtual int GetVisualOrder();
    virtual bool IsMissileTargetable() const { return !Removed && !WillBeRemoved(); }
    virtual void ResetPlaneMachineHit() { IncomingPlaneMissileHit = 0; }
    virtual bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile);
    virtual bool PlaneMachineFinalHitCheck(::PlanePriorityData& cellData) { return false; }
    virtual bool PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell);

    // ---- looks ----
    ::Sorting Sorting;  // last applied
    const Asset<::ItemResourcesObject>& ItemResourcesObject() const { return _resources; }
    SceneObject* RelativeContainer() const { return _relativeContainer.Get(); }
    const std::vector<Ref<SpriteRenderer>>& SpriteRenderers() const { return _spriteRenderers; }
    virtual void ChangeSorting(::Sorting sorting);
    virtual void UpdateSorting(bool forced);
    virtual void SetTutorialHighlightSorting();
    virtual void PlayWrongMoveAnimation();
    virtual void UpdateHint(int hintSize) {}
    virtual void ShowItem(bool show) { Object()->SetActive(show); }

    // ---- lifecycle ----
    virtual void OnItemSetToCell() {}
    virtual void OnMoveToExceptionalItemList();
    virtual void OnPopFromExceptionalItemList() { Removed = false; }
    SceneObject* PooledObject() const override { return Object(); }
    void OnSpawn() override;
    void OnRecycle() override;
    void OnDestroy() override;

    Event<> OnParentItemSet, OnParentItemRemove, OnCeilItemSet, OnCeilItemRemoved, OnRemove;
    Event<ItemBase*> OnChildItemSet, OnChildItemRemoved;
    /// Passes the old cell, this item, and true if the item is about to get another cell of its column. If none is
    /// free, it goes back to the refill without another event, so listeners must also look at `Removed`.
    Event<Cell*, ItemBase*, bool> OnRemoveFromGrid;

protected:
    virtual int Score() const { return ItemScoreConstants::DefaultItem; }
    virtual void SetLayerCount(int layerCount) { _layerCount = layerCount; }
    virtual std::unique_ptr<::ItemFall> InitializeItemFall();
    virtual std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation();
    virtual std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation();
    virtual bool IsExecutionConditionsMet(const ExecuteBy& executeBy);
    /// A glove ignores the usual conditions on colour and hit type. Override this to refuse a glove's hit too.
    virtual bool IsExecutionConditionsMetForGloveItem(const ExecuteBy& executeBy) {
        return ItemBase::IsExecutionConditionsMet(executeBy);
    }
    virtual bool TryAddExecutor(const ExecuteBy& executeBy) { return _executors.insert(executeBy.ExecuteId).second; }
    /// What a hit does. By default the item scores and is removed.
    virtual void Execute(const ExecuteBy& executeBy);
    virtual void ExecuteByGloveItem(const ExecuteBy& executeBy) { Execute(executeBy); }
    virtual void IncreaseScore();
    virtual void OnBeforeRemove();

    /// Spawns a pooled effect at the item's position without playing it. Returns null if there is no such effect.
    ParticleController* SpawnParticle(const Template<ParticleController>& source) const;
    ParticleController* SpawnParticle(int index) const;  // index into the item's resources
    void PlayParticle(int index, ::MatchType color = ::MatchType::None) const;
    /// `position` is in the world.
    void PlayParticleAt(int index, Vec3 position, ::MatchType color = ::MatchType::None) const;
    void PlayHitEffect(AudioTag sound, int particle, ::MatchType color = ::MatchType::None) const;

    Ref<SceneObject> _relativeContainer;                // parent of a stacked child
    std::vector<Ref<SpriteRenderer>> _spriteRenderers;  // sorted together, in this order
    Asset<::ItemResourcesObject> _resources;
    std::unique_ptr<FallDeformAnimation> _fallDeformAnimation;
    std::unique_ptr<WrongMoveAnimation> _wrongMoveAnimation;

private:
    void ClearEvents();
    /// Unlinks a removed item from its stack, so that it can't be found through it.
    void ForgetStack();

    Cell* _logicalCell = nullptr;
    Cell* _physicalCell = nullptr;
    ItemBase* _parentItem = nullptr;
    ItemBase* _childItem = nullptr;
    int _layerCount = 1;
    bool _willBeRemoved = false, _reserved = false, _highlightedByTutorial = false;
    std::unordered_set<int> _executors;
};

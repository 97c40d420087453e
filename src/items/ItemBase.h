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

/// Everything that stands on a cell. Items are made and placed by the item builder and hit through `TryExecute`, at
/// most once by each wave. An item keeps two links: its logical cell owns it in the rules, its physical cell lies under
/// its body.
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
    bool DestroyOnRemove = true;  // kinds that fly away after removal clear it
    bool SnappingToCell = false;  // waits in the fall engine's queue
    int IncomingPlaneMissileHit = 0;

    // ---- cells and stacking ----
    virtual Cell* LogicalCell() const { return _logicalCell; }
    virtual void SetLogicalCell(Cell* cell);
    virtual Cell* PhysicalCell() const { return _physicalCell; }
    virtual void SetPhysicalCell(Cell* cell);
    /// The logical cell, or none while the item falls.
    Cell* CurrentCell() const;
    ItemBase* ParentItem() const { return _parentItem; }
    void SetParentItem(ItemBase* parent);
    ItemBase* ChildItem() const { return _childItem; }
    void SetChildItem(ItemBase* child);
    ItemBase* RootItem();
    ItemBase* LeafItem();
    /// The item that owns a body of several cells; every other item is its own.
    virtual ItemBase* MasterItem() { return this; }
    virtual void SetLocalPosition(Vec3 position);
    virtual Vec3 GetLocalPosition() const { return Object()->LocalPosition(); }

    // ---- hits ----
    /// The one door for a hit.
    void TryExecute(const ExecuteBy& executeBy);
    void TryExecuteByGlove(const ExecuteBy& executeBy);
    void ForcedExecute();
    void AddExecutors(const std::unordered_set<int>& executors) {
        _executors.insert(executors.begin(), executors.end());
    }
    void ClearExecutors() { _executors.clear(); }
    /// Doomed: takes no further hits.
    virtual bool WillBeRemoved() const { return _willBeRemoved; }
    virtual void SetWillBeRemoved(bool willBeRemoved) { _willBeRemoved = willBeRemoved; }
    /// Booked as the target of a flight in progress.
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
    Event<Cell*, ItemBase*, bool> OnRemoveFromGrid;  // old cell, this, snapping to a cell

protected:
    virtual int Score() const { return ItemScoreConstants::DefaultItem; }
    virtual void SetLayerCount(int layerCount) { _layerCount = layerCount; }
    virtual std::unique_ptr<::ItemFall> MakeItemFall();
    virtual std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation();
    virtual std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation();
    virtual bool IsExecutionConditionsMet(const ExecuteBy& executeBy);
    /// A glove asks for no colour and no kind of hit: what a kind refuses otherwise counts only when it refuses it here
    /// too.
    virtual bool IsExecutionConditionsMetForGloveItem(const ExecuteBy& executeBy) {
        return ItemBase::IsExecutionConditionsMet(executeBy);
    }
    virtual bool TryAddExecutor(const ExecuteBy& executeBy) { return _executors.insert(executeBy.ExecuteId).second; }
    /// What a hit does. By default the item scores and is removed.
    virtual void Execute(const ExecuteBy& executeBy);
    virtual void ExecuteByGloveItem(const ExecuteBy& executeBy) { Execute(executeBy); }
    virtual void IncreaseScore();
    virtual void OnBeforeRemove();

    /// An effect from its pool, put where the item is, among the board's effects. It does not play yet. None when there
    /// is none.
    ParticleController* SpawnParticle(const Template<ParticleController>& source) const;
    ParticleController* SpawnParticle(int index) const;  // of the kind's resources
    void PlayParticle(int index, ::MatchType color = ::MatchType::None) const;
    void PlayHitEffect(AudioTag sound, int particle, ::MatchType color = ::MatchType::None) const;

    Ref<SceneObject> _relativeContainer;                // where a stacked child hangs
    std::vector<Ref<SpriteRenderer>> _spriteRenderers;  // sorted together, in this order
    Asset<::ItemResourcesObject> _resources;
    std::unique_ptr<FallDeformAnimation> _fallDeformAnimation;
    std::unique_ptr<WrongMoveAnimation> _wrongMoveAnimation;

private:
    void ClearEvents();
    /// Of an item that is going: nobody may find it through its stack any more.
    void ForgetStack();

    Cell* _logicalCell = nullptr;
    Cell* _physicalCell = nullptr;
    ItemBase* _parentItem = nullptr;
    ItemBase* _childItem = nullptr;
    int _layerCount = 1;
    bool _willBeRemoved = false, _reserved = false, _highlightedByTutorial = false;
    std::unordered_set<int> _executors;
};

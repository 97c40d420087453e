#pragma once

#include <set>
#include <vector>

#include "app/levels/MatchType.h"
#include "app/pool/Remembered.h"
#include "app/scopes/ServiceScope.h"
#include "data/inventory/InventoryType.h"
#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"

class Cell;
class ItemBase;
class SpecialItem;

struct SpecialItemCellPair {
    ::SpecialItem* SpecialItem = nullptr;
    Cell* TargetCell = nullptr;  // null if no cell was available
};

/// Places the special items that the player has chosen, bought or been given. They replace cubes, preferably cubes
/// without a hint.
class SpecialItemBoosterService final : public LevelSessionScoped<SpecialItemBoosterService> {
public:
    void Destroy() override;

    /// Raised after each item's animation, and after a Director's Favor throw.
    Event<> OnBoosterPopulationCompleted;
    /// The full progress bar's plane is on its way, or about to start.
    bool IncomingGeneratedPlaneExists = false;

    // ---- chosen before the level, or on the panel during its first moves; inventory types ----
    void SetSelectedPrelevelBoosters(std::vector<InventoryType> selectedPrelevelBoosters) {
        _selectedPrelevelBoosterInventoryTypes = std::move(selectedPrelevelBoosters);
    }
    /// Those that the start of the level has placed, or will place once the panel, a tutorial or the duel asks for it.
    std::vector<InventoryType> GetLevelStartBoosterTypes() const;
    /// Whether an attempt that has just begun has anything for `PopulateLevelStartBoosters`.
    bool AreLevelStartBoostersDue() const;
    /// The booster panel, a tutorial and the duel may each ask for this; the Director's Favor is thrown only once.
    void PopulateLevelStartBoosters();
    void PopulateInGamePrelevelBooster(InventoryType inventoryType);
    const std::vector<InventoryType>& GetPlacedPrelevelBoosterTypes() const {
        return _placedPrelevelBoostersInventoryTypes;
    }
    bool IsPrelevelBoosterFree(InventoryType inventoryType) const {
        return _freePrelevelBoosterInventoryTypes.contains(inventoryType);
    }
    void AddFreePrelevelBoosterType(InventoryType inventoryType) {
        _freePrelevelBoosterInventoryTypes.insert(inventoryType);
    }
    void RemoveFreePrelevelBoosterType(InventoryType inventoryType) {
        _freePrelevelBoosterInventoryTypes.erase(inventoryType);
    }
    /// Refunds the placed boosters when the level ends with no possible moves.
    void GiveBackPlacedPrelevelBoosters();

    // ---- others ----
    /// Places the item types that come with bought moves on free cells.
    void PopulateEgoBoosters(const std::vector<int>& itemTypes);
    /// Places the Director's Favor boosters at the start of a level. If there is no cube to replace, they wait for the
    /// first move that brings one.
    void TryPopulateDirectorsFavorBoosters(const std::vector<int>& itemTypes, std::function<void()> onComplete = {});
    bool AreThereAvailableCellsForPopulate() const { return !GetAvailableCells().empty(); }
    /// Returns the orientation in which a rocket on that cell hits more goal items.
    int DetermineRocketBoosterDirection(const Cell& cell) const;
    void PlaceBoostersToGame(const std::vector<SpecialItemCellPair>& pairs);
    /// An item that was made here and is not on the board yet ends in one of these, or with the attempt.
    void SetWaitingItemToCell(SpecialItem& item, Cell& cell);
    void DestroyWaitingItem(SpecialItem& item);

private:
    std::vector<Cell*> GetAvailableCells() const;
    void ThrowDirectorsFavorBoosters(const std::vector<int>& itemTypes, const std::vector<Cell*>& cells,
                                     std::function<void()> onComplete);
    Routine WaitAndTryPopulateDirectorsFavorBoosters(std::vector<int> itemTypes);
    SpecialItem* CreateSpecialItem(int itemType, PopulateType populateType, const Cell* targetCell);
    int DetermineMagnetBoosterColor() const;
    void PopulateSelectedPrelevelBoosters(bool bypassUnlimitedType, std::function<void()> onComplete);
    void PlaceBoostersToGameAnimated(const std::vector<SpecialItemCellPair>& pairs, float delay,
                                     std::function<void()> onComplete);
    Sequence GetSpecialItemPlaceSequence(const SpecialItemCellPair& pair);
    Sequence GetSpecialItemPlaceSequenceFromPrelevel(const SpecialItemCellPair& pair);

    std::vector<InventoryType> _selectedPrelevelBoosterInventoryTypes;  // to be placed next
    std::vector<InventoryType> _placedPrelevelBoostersInventoryTypes;
    std::vector<InventoryType>
        _paidPrelevelBoostersInventoryTypes;  // those that were actually deducted from the inventory
    std::set<InventoryType> _freePrelevelBoosterInventoryTypes;
    std::vector<Sequence> _sequenceList;
    std::vector<Ref<SpecialItem>> _waitingItems;      // made, and not on the board yet
    std::vector<Remembered<ItemBase>> _coveredItems;  // replaced, but visible until the new item has landed
    Subscription _validMove;                          // set while the Director's Favor waits for a cube
    bool _isDirectorsFavorThrown = false;
};

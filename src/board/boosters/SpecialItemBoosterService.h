#pragma once

#include <set>
#include <vector>

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"

class Cell;
class SpecialItem;

struct SpecialItemCellPair {
    ::SpecialItem* SpecialItem = nullptr;
    Cell* TargetCell = nullptr;  // none when no cell was left
};

/// Brings special items onto the board that the player has chosen, bought or been given. They take the place of cubes,
/// of those without a hint first.
class SpecialItemBoosterService final : public LevelSessionScoped<SpecialItemBoosterService> {
public:
    void Destroy() override;

    /// After each item's animation, and after a throw of the directors favor.
    Event<> OnBoosterPopulationCompleted;
    /// The full progress bar's plane is on its way, or about to start.
    bool IncomingGeneratedPlaneExists = false;

    // ---- chosen before the level, or on the panel during its first moves; inventory types ----
    void SetSelectedPrelevelBoosters(std::vector<int> selectedPrelevelBoosters) {
        _selectedPrelevelBoosterInventoryTypes = std::move(selectedPrelevelBoosters);
    }
    void PopulateLevelStartBoosters();
    void PopulateInGamePrelevelBooster(int inventoryType);
    const std::vector<int>& GetPlacedPrelevelBoosterTypes() const { return _placedPrelevelBoostersInventoryTypes; }
    bool IsPrelevelBoosterFree(int inventoryType) const {
        return _freePrelevelBoosterInventoryTypes.contains(inventoryType);
    }
    void AddFreePrelevelBoosterType(int inventoryType) { _freePrelevelBoosterInventoryTypes.insert(inventoryType); }
    void RemoveFreePrelevelBoosterType(int inventoryType) { _freePrelevelBoosterInventoryTypes.erase(inventoryType); }
    /// The level ended without possible moves: what was paid comes back.
    void GiveBackPlacedPrelevelBoosters();

    // ---- others ----
    /// Item types that come with bought moves, onto free cells.
    void PopulateEgoBoosters(const std::vector<int>& itemTypes);
    /// Those that the directors favor gives at the start of a level. Without a cube to take the place of they wait for
    /// the first move that brings one.
    void PopulateDirectorsFavorBoosters(const std::vector<int>& itemTypes, std::function<void()> onComplete = {});
    bool AreThereAvailableCellsForPopulate() const { return !GetAvailableCells().empty(); }
    /// The orientation in which a rocket on that cell meets more goals.
    int DetermineRocketBoosterDirection(const Cell& cell) const;
    void PlaceBoostersToGame(const std::vector<SpecialItemCellPair>& pairs);

private:
    std::vector<Cell*> GetAvailableCells() const;
    /// For as many of them as there are cells.
    std::vector<SpecialItemCellPair> CreateSpecialItems(const std::vector<int>& itemTypes, PopulateType populateType);
    Routine WaitAndPopulateDirectorsFavorBoosters(std::vector<int> itemTypes);
    SpecialItem* CreateSpecialItem(int itemType, PopulateType populateType, const Cell* targetCell);
    int DetermineMagnetBoosterColor() const;
    void PopulateSelectedPrelevelBoosters(bool bypassUnlimitedType, std::function<void()> onComplete);
    void PlaceBoostersToGameAnimated(const std::vector<SpecialItemCellPair>& pairs, float delay,
                                     std::function<void()> onComplete);
    Sequence GetSpecialItemPlaceSequence(const SpecialItemCellPair& pair);
    Sequence GetSpecialItemPlaceSequenceFromPrelevel(const SpecialItemCellPair& pair);

    void SetWaitingItemToCell(SpecialItem& item, Cell& cell);

    std::vector<int> _selectedPrelevelBoosterInventoryTypes;  // to be placed next
    std::vector<int> _placedPrelevelBoostersInventoryTypes;
    std::vector<int> _paidPrelevelBoostersInventoryTypes;  // of these, what the inventory really lost
    std::set<int> _freePrelevelBoosterInventoryTypes;
    std::vector<Sequence> _sequenceList;
    std::vector<Ref<SpecialItem>> _waitingItems;  // made, and not on the board yet
    Subscription _validMove;                      // while the directors favor waits for a cube
};

#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"
#include "data/inventory/InventoryType.h"

class Cell;
class InGameBooster;

/// Handles the boosters used during a level: selects one, applies it to the next tapped cell and pays for it.
class BoosterService final : public GamePlayScoped<BoosterService> {
public:
    static constexpr InventoryType NoneSelected = InventoryType::Invalid;
    /// The levels that introduce the boosters. Each is locked before its level, and free there.
    static constexpr int HammerLevel = 9, AnvilAndGloveLevel = 11, DiceLevel = 14;

    void InitializeBoosters();
    /// Called at the end of an attempt.
    void ResetBoosters();

    bool IsBoosterSelected() const { return _selectedBoosterType != NoneSelected; }
    InventoryType SelectedBoosterType() const { return _selectedBoosterType; }
    /// Called by the booster's button. Offers a purchase if none are left; a second call deselects.
    void SelectBooster(InventoryType boosterType, bool useLock = true);
    void DeselectBooster(bool playSound = true);
    /// Costs no move. If the booster can't be used on the cell, it stays selected.
    void TryActivateBooster(Cell& cell);

    /// Makes the booster free while the level that introduces it is open.
    void SetBoosterFreeForSession(InventoryType boosterType);
    /// Refunds the used boosters when the level ends with no possible moves.
    void GiveBackUsedBoosters();

private:
    InGameBooster* Booster(InventoryType boosterType) const;
    void SetBoosterSelectedLock(InventoryType boosterType, bool state);
    void OfferToBuy(InventoryType boosterType);
    void BoosterUsed();

    std::map<InventoryType, int> _usedBooster;  // paid from the inventory in this attempt
    InventoryType _selectedBoosterType = NoneSelected;
    InventoryType _freeBoosterType = NoneSelected;
    Ref<InGameBooster> _hammerBooster, _anvilAndGloveBooster, _diceBooster;
};

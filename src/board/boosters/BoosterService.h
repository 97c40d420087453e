#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"

class Cell;
class InGameBooster;

/// Handles the boosters used during a level: selects one, applies it to the next tapped cell and pays for it. Booster
/// types are inventory types.
class BoosterService final : public GamePlayScoped<BoosterService> {
public:
    static constexpr int NoneSelected = -1;

    void InitializeBoosters();
    /// Called at the end of an attempt.
    void ResetBoosters();

    bool IsBoosterSelected() const { return _selectedBoosterType != NoneSelected; }
    int SelectedBoosterType() const { return _selectedBoosterType; }
    /// Called by the booster's button. Offers a purchase if none are left; a second call deselects.
    void SelectBooster(int boosterType, bool useLock = true);
    void DeselectBooster(bool playSound = true);
    /// Costs no move. If the booster can't be used on the cell, it stays selected.
    void TryActivateBooster(Cell& cell);

    /// Makes the booster free while the level that introduces it is open.
    void SetBoosterFreeForSession(int boosterType);
    /// Refunds the used boosters when the level ends with no possible moves.
    void GiveBackUsedBoosters();

private:
    InGameBooster* Booster(int boosterType) const;
    void SetBoosterSelectedLock(int boosterType, bool state);
    void OfferToBuy(int boosterType);
    void BoosterUsed();

    std::map<int, int> _usedBooster;  // paid from the inventory in this attempt
    int _selectedBoosterType = NoneSelected;
    int _freeBoosterType = NoneSelected;
    Ref<InGameBooster> _hammerBooster, _anvilAndGloveBooster, _diceBooster;
};

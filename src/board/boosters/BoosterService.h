#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"

class Cell;
class InGameBooster;

/// The player's side of the boosters used during a level: selects one, applies it to the next tapped cell, pays for it.
/// Types are inventory types.
class BoosterService final : public GamePlayScoped<BoosterService> {
public:
    static constexpr int NoneSelected = -1;

    void InitializeBoosters();
    /// At the end of an attempt.
    void ResetBoosters();

    bool IsBoosterSelected() const { return _selectedBoosterType != NoneSelected; }
    int SelectedBoosterType() const { return _selectedBoosterType; }
    /// From its button. Offers to buy one when there is none left; a second call deselects.
    void SelectBooster(int boosterType, bool useLock = true);
    void DeselectBooster(bool playSound = true);
    /// Costs no move. A cell that the booster refuses leaves it selected.
    void TryActivateBooster(Cell& cell);

    /// On the level that introduces it, for as long as the level is open.
    void SetBoosterFreeForSession(int boosterType);
    /// The level ended without possible moves: what was paid comes back.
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

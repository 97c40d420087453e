#pragma once

#include <span>
#include <vector>

#include "app/scopes/ServiceScope.h"

/// One step of the offer.
struct EgoData {
    int Price = 0;
    int ExtraMoveCount = 0;
    std::vector<int> PrelevelBoosters;  // item types that come with the moves
};

/// Offers extra moves when they run out. The price rises with each purchase in an attempt; a new player's first one is
/// free.
class EgoService final : public LevelSessionScoped<EgoService> {
public:
    static constexpr float EgoPopupDisplayDelay = 0.5f;
    static constexpr int LastFreeEgoLevel = 30;

    int EgoIndex() const { return _egoIndex; }
    int UsedEgoCount() const { return _usedEgoCount; }  // paid ones in this attempt
    const EgoData& CurrentEgoData() const;
    bool CanUseFreeEgo() const;

    /// Pays and continues the level. Returns false and changes nothing if the player lacks the coins.
    bool TryBuyEgo();
    /// The caller must hold the main-loop lock. It is released if the offer is accepted; otherwise the level is lost.
    void ShowEgoDialog();

private:
    static Routine WaitAndShowEgoDialog();

    int _egoIndex = 0;
    int _usedEgoCount = 0;
};

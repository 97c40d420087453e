#pragma once

#include "parties/PartyBase.h"

struct CoinPartyEntity;

/// "Coin Shower": a level of coins. Each try has an entry cost; the last cost repeats, and -1 ends the tries.
class CoinParty final : public PartyBase {
public:
    static constexpr int DefaultEntryCost = 0;

    CoinParty(const CoinPartyEntity& row, int levelNo);

    int GetCurrentEntryCost() const;
    /// Meaningful only if `IsLimited`.
    int GetRemainingTryCount() const { return int(_entryCosts.size()) - 1 - _tryCount; }
    bool IsLimited() const { return _entryCosts.back() == -1; }
    bool IsAvailable() const override { return GetCurrentEntryCost() >= 0; }
    /// Stores and sends it. Refused once the tries are used up.
    void IncreaseTryCount();
    bool Equals(const PartyBase& other) const override;

private:
    int _tryCount = 0;
    std::vector<int> _entryCosts;  // never empty
};

#pragma once

#include "parties/BasePlayablePartyService.h"
#include "parties/coin/CoinParty.h"

class CoinPartyService final : public BasePlayablePartyService, public ApplicationScoped<CoinPartyService> {
public:
    /// The level numbers, in the order in which they are given out.
    static std::span<const int> AllLevels();

    CoinPartyService();

    std::shared_ptr<CoinParty> CurrentCoinParty;  // null at home
    /// The cost of the try that is being bought or played.
    int TryToPlayCoinPartyEntryCost = 0;

    void SetCoinPartyEntryCost(int entryCost) { TryToPlayCoinPartyEntryCost = entryCost; }
    /// Spends that cost. Returns false if the player has too few coins.
    bool TryBuyCoinParty();
    /// Returns that cost, after a paid level could not be opened.
    void RefundEntryCost();
    /// Selects its level and counts the try. The caller has paid and opens the level. Returns false if the level can't
    /// be played.
    bool PlayCoinParty(const std::shared_ptr<CoinParty>& party);
    /// Whether the party dialog would list another try.
    bool CanPlayAgain() const { return IsAnyActivePartyExist() && IsFirstPartyTimeLimitPassed(); }
    void ClearSelection() override;

private:
    IPartyTable& Table() const override;
    DefaultPartyMappingDao& MappingTable() const override;
    std::shared_ptr<PartyBase> MakeParty(const AbstractPartyEntity& row, int levelNo) const override;
    void PrepareFirstParty(AbstractPartyEntity& row) const override;
};

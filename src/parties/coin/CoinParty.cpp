/*
 * Keeps the price list of a party's tries and the number of tries used, from which the current
 * cost and availability follow. Counting a try updates the record, then the table, then starts the
 * sync.
 */
#include "parties/coin/CoinParty.h"

#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "parties/PartyData.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/tables/PartyDaos.h"

CoinParty::CoinParty(const CoinPartyEntity& row, int levelNo)
    : PartyBase(row, levelNo), _tryCount(std::max(row.TryCount, 0)) {
    std::optional<std::vector<int>> costs;
    // Fees from the test take precedence for ids from 1; lower ids use their own data. If neither
    // source gives a cost, the single default makes every try free.
    if (Id >= 1) costs = CoinAbTestService::Instance().RewardController().GetCoinPartyEntryFees();
    if (!costs) costs = ReadPartyNumbers(Data, "try_cost");
    _entryCosts = costs && !costs->empty() ? *costs : std::vector{DefaultEntryCost};
}

// With costs 0, 50, -1, the first try is free, the second costs 50, and from then on the result is
// -1, which makes the party unavailable.
int CoinParty::GetCurrentEntryCost() const { return _entryCosts[std::min(size_t(_tryCount), _entryCosts.size() - 1)]; }

void CoinParty::IncreaseTryCount() {
    if (!IsAvailable()) return LogManager::LogWarning(LogTag::Party, Format("Coin party {0} is not available.", Id));
    ++_tryCount;
    CoinPartyDao::Instance().IncreaseTryCount(Id);
    CoinPartyService::Instance().SyncWaitingCommands();
}

bool CoinParty::Equals(const PartyBase& other) const {
    const auto* const coinParty = dynamic_cast<const CoinParty*>(&other);
    return coinParty && PartyBase::Equals(other) && _tryCount == coinParty->_tryCount &&
           _entryCosts == coinParty->_entryCosts;
}

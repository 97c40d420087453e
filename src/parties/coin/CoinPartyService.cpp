/*
 * Handles buying, starting and refunding tries of the coin party. The cost is set first, then
 * spent, and the party is played after that; if its level can't be opened, the same stored cost is
 * paid back. The base service does the general list and level work, with the tables, settings and
 * record type supplied here.
 */
#include "parties/coin/CoinPartyService.h"

#include "analytics/InventoryChangedData.h"
#include "data/inventory/InventoryService.h"
#include "device/notifications/NotificationService.h"
#include "parties/tables/PartyDaos.h"
#include "parties/tables/PartyMappingDaos.h"

// The order carries meaning, so don't sort it: 111 stands fifth and 105 eleventh.
static constexpr int Levels[] = {101, 102, 103, 104, 111, 106, 107, 108, 109, 110, 105, 112, 113, 114,
                                 115, 116, 117, 118, 119, 120, 121, 122, 123, 124, 125, 126, 127, 128,
                                 129, 130, 131, 132, 133, 134, 135, 136, 137, 138, 139, 140, 141, 142,
                                 143, 144, 145, 146, 147, 148, 149, 150, 151, 152, 153, 154, 155, 156};

std::span<const int> CoinPartyService::AllLevels() { return Levels; }

CoinPartyService::CoinPartyService()
    : BasePlayablePartyService({.type = PartyType::Coin,
                                .requiredLevel = 31,
                                .blockKey = "first_coin_party_block_time",
                                .timerId = "CoinParty{0}",
                                .logName = "coin party",
                                .levels = Levels}) {}

/// A free try is no event.
static bool ChangeCoins(int amount, const std::function<bool()>& change) {
    // The change itself still runs for an amount of 0; only the report is left out.
    if (amount == 0) return change();
    return InventoryChangedData::ChangeAndReport(InventoryChangedData::EnterCoinShower, InventoryType::Coin, amount,
                                                 change);
}

bool CoinPartyService::TryBuyCoinParty() {
    const int cost = TryToPlayCoinPartyEntryCost;
    // Spending is reported as a negative amount, while the inventory takes the cost as a positive
    // one.
    return ChangeCoins(-cost,
                       [cost] { return InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, cost); });
}

void CoinPartyService::RefundEntryCost() {
    // Taking the cost and zeroing it in one step keeps a repeated call from paying twice: after a
    // cost of 50, the first call returns 50 coins and the second returns 0.
    const int cost = std::exchange(TryToPlayCoinPartyEntryCost, 0);
    ChangeCoins(cost, [cost] {
        InventoryService::Instance().AddItemAmount(InventoryType::Coin, cost);
        return true;
    });
}

bool CoinPartyService::PlayCoinParty(const std::shared_ptr<CoinParty>& party) {
    // Selection comes first, so a level that can't be played uses up no try and leaves the current
    // party as it was.
    if (!SelectLevelOf(*party, party->LevelIndex)) return false;
    CurrentCoinParty = party;
    party->IncreaseTryCount();
    PreparePartyList();  // a refresh since the player saw this party has replaced its record in the list
    // Asked after the try is counted, so it is true when this was the last one. The category's
    // notifications are then no longer wanted.
    if (!party->IsAvailable())
        NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::CoinShower);
    return true;
}

// Forgets the cost without returning it, so a refund has to come before this call.
void CoinPartyService::ClearSelection() {
    CurrentCoinParty = nullptr;
    TryToPlayCoinPartyEntryCost = 0;
}

IPartyTable& CoinPartyService::Table() const { return CoinPartyDao::Instance(); }
DefaultPartyMappingDao& CoinPartyService::MappingTable() const { return CoinPartyMappingDao::Instance(); }
std::shared_ptr<PartyBase> CoinPartyService::MakeParty(const AbstractPartyEntity& row, int levelNo) const {
    // The cast to a reference throws if the row belongs to another kind.
    return std::make_shared<CoinParty>(dynamic_cast<const CoinPartyEntity&>(row), levelNo);
}
// Gives one free try and then ends the party, unless fees from the test replace these costs.
void CoinPartyService::PrepareFirstParty(AbstractPartyEntity& row) const { row.Data = R"({"try_cost": [0, -1]})"; }

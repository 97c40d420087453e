#pragma once

#include <map>
#include <memory>
#include <string>

#include "data/inventory/InventoryType.h"

/// What the player should own, kept apart from the game's inventory. The player books what the screens and the rules
/// tell: wins, attempts, prices, purchases and used boosters. Prizes and fees of events, parties and tasks are booked
/// from the changes that the game reports to analytics.
class Ledger {
public:
    /// Starts from what the player owns now.
    void Open();
    /// Call at every launch, before the first frame.
    void ListenToReports();
    /// Call after every frame. Books the new reports and the lives that have come due.
    void Update();

    /// For an unlimited item `amount` is in seconds.
    void Earn(InventoryType item, int amount);
    /// Costs nothing while the item is unlimited.
    void Spend(InventoryType item, int amount = 1);

    int Amount(InventoryType item) const;
    bool IsUnlimited(InventoryType item) const;
    bool Has(InventoryType item) const { return Amount(item) > 0 || IsUnlimited(item); }
    /// How often the game has reported a change for that reason of `InventoryChangedData`.
    int TimesReported(const std::string& reason) const;
    /// Returns one line for each item of which the inventory holds another amount; empty if all agree.
    std::string FindDifferences() const;

private:
    struct Report {
        std::string reason, item, amount;
    };
    class Listener;

    void Book(const Report& report);

    std::map<InventoryType, int64_t> _amounts;  // for an unlimited item, the Unix time of its end
    int64_t _nextLifeAt = 0;                    // only meaningful while lives are missing
    std::map<std::string, int> _timesReported;
    std::shared_ptr<Listener> _listener;
};

#pragma once

#include <functional>

#include "data/inbox/InboxService.h"
#include "data/rewards/RewardData.h"

struct InventoryTypeAmountPair {
    ::InventoryType InventoryType{};
    int Amount = 0;  // pieces, or seconds for an unlimited item
};

struct GiveOptions {
    /// The trigger reason of the "InventoryChanged" event that is sent for each item.
    std::string reason;
    /// Stores that the reward was claimed, in the same transaction as the reward. If it throws, nothing is stored and
    /// the exception reaches the caller.
    std::function<void()> markClaimed;
    /// The top bar keeps its old coins and lives until reward views land on it. Pass false if nothing will fly.
    bool holdBack = true;
    /// The sender that the inbox shows for counted lives.
    int inboxSource = InboxSourceType::Chest;
    /// Optional. Returns how much of a counted item is really added; it runs right before that item is added. It
    /// replaces the cap of 99 boosters, which must not swallow what the player has paid for.
    std::function<int(InventoryType type, int amount)> limitAmount;
};

/// The one way to give something to the player: stores it, reports it, and holds the top bar's counters back. Call it
/// before showing anything, so that a game killed during the show loses nothing. Works in any scene, but coins are held
/// back only while the home scene is open.
class RewardGiver {
public:
    /// Gives the rewards and the contents of chests and gift boxes. Counted lives go to the inbox. For a choice, pass
    /// the chosen option. Skips a movie shoot, which its view starts, and a double cube, which
    /// `MarathonEventService::ClaimDoubleScore` gives.
    /// Returns false, after logging an error, if any reward is unknown; nothing is given or marked then.
    static bool Give(const RewardList& rewards, const GiveOptions& options);
    /// The same for inventory items, such as those of a purchase. Counted lives are added to the lives themselves.
    static bool GiveItems(const std::vector<InventoryTypeAmountPair>& items, const GiveOptions& options);

    /// Makes the counters show what is owned. Call it when a show ends before its rewards have landed.
    static void ReleaseHeldBack();
};

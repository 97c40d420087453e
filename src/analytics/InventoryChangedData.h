#pragma once

#include <functional>
#include <string>

#include "data/inventory/InventoryType.h"

enum class ShopTrigger;
struct JsonInventory;

/// Reports what the player gains and spends, with the reason and the inventory before and after.
class InventoryChangedData {
public:
    static constexpr const char* InboxLifeUse = "InboxLifeUse";
    static constexpr const char* EgoPurchase = "EGOPurchase";
    static constexpr const char* BoosterPurchase = "BoosterPurchase";
    static constexpr const char* ShopPurchase = "ShopPurchase";
    static constexpr const char* RefillLifePanel = "RefillLifePanel";
    static constexpr const char* RefillPrelevel = "RefillPrevel";  // the reports rely on this spelling
    static constexpr const char* RefillLevelRetry = "RefillLevelRetry";
    static constexpr const char* NoPossibleMoves = "NoPossibleMoves";
    static constexpr const char* CoinShowerReward = "CoinShowerReward";
    static constexpr const char* EnterCoinShower = "EnterCoinShower";
    static constexpr const char* DuckRaceRewardBox = "DuckRaceRewardBox";
    static constexpr const char* DuckRaceGiveLife = "DuckRaceGiveLife";
    static constexpr const char* MarathonRewardClaim = "DarovaVodorurRewardClaim";
    static constexpr const char* NewSetReward = "NewSetReward";
    static constexpr const char* NewEpisodeReward = "NewEpisodeReward";
    static constexpr const char* LevelEnd = "LevelEnd";
    static constexpr const char* PartyHardReward = "PartyHardReward";
    static constexpr const char* ReflexPartyReward = "ReflexPartyReward";
    static constexpr const char* LabyrinthReward = "LabyrinthReward";
    static constexpr const char* DailyBonusReward = "DailyBonusReward";
    static constexpr const char* TrophyTournamentGiveLife = "TrophyTournamentGiveLife";
    static constexpr const char* TrophyTournamentReward = "TrophyTournamentReward";
    static constexpr const char* CreateTeam = "CreateTeam";
    static constexpr const char* NewPartyEventReward = "NewPartyEventReward";
    static constexpr const char* LifeHelp = "LifeHelp";
    static constexpr const char* RescueLevelReward = "RescueLevelReward";
    static constexpr const char* ChampionsLeagueReward = "ChampionsLeagueReward";
    static constexpr const char* LightningDuelJoin = "LightningDuelJoin";
    static constexpr const char* LightningDuelReward = "LightningDuelReward";
    static constexpr const char* LightningDuelRefund = "LightningDuelRefund";
    static constexpr const char* TeamQuestQuestClaimReward = "TeamQuestQuestClaimReward";
    static constexpr const char* TeamQuestTeamChestClaimReward = "TeamQuestTeamChestClaimReward";

    /// Runs `change` and reports it, unless it refuses by returning false, for instance because the player has too few
    /// coins. Returns its result. A failure in analytics never undoes the change, not even inside a transaction.
    /// `amount` is negative for spending.
    static bool ChangeAndReport(const std::string& reason, InventoryType type, int amount,
                                const std::function<bool()>& change);
    /// The same for what has a name of its own in the events.
    static bool ChangeAndReport(const std::string& reason, const std::string& changeType, const std::string& amount,
                                const std::function<bool()>& change);

    /// The inventory before the latest change, or null.
    static const JsonInventory* CachedInventory();

    static std::string GetBoosterTriggerReason(InventoryType boosterType);
    static std::string GetRefillTriggerReason(ShopTrigger shopTrigger);

private:
    static void CacheCurrentInventory();
};

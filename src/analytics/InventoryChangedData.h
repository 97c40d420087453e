#pragma once

#include <string>
#include "data/inventory/InventoryType.h"

enum class ShopTrigger;
struct JsonInventory;

/// What goes with `TessarAnalytics::InventoryChangedData`: the reasons for a change, and the inventory before it.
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

    /// Call just before the change; the next event reports it as the previous inventory.
    static void CacheCurrentInventory();
    /// Null before the first call.
    static const JsonInventory* CachedInventory();

    static std::string GetBoosterTriggerReason(InventoryType boosterType);
    static std::string GetRefillTriggerReason(ShopTrigger shopTrigger);
};

#include "home/teams/TeamPayment.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "analytics/events/EconomyEvents.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"

static constexpr const char* OpenKey = "team_creation_paid";

static void ReportCoins(int amount) {
    TessarAnalytics::InventoryChangedData(InventoryChangedData::CreateTeam,
                                          LevelStatistics::GetInventoryItemName(InventoryType::Coin),
                                          std::to_string(amount));
}

bool TeamPayment::IsOpen() const { return UserPropertiesDao::Instance().HasKey(OpenKey); }

bool TeamPayment::Pay() {
    InventoryService& inventory = InventoryService::Instance();
    InventoryChangedData::CacheCurrentInventory();
    const bool isPaid = inventory.ChangeTogether([&] {
        if (!inventory.TrySpendItemAmount(InventoryType::Coin, Cost)) return false;
        UserPropertiesDao::Instance().SetKey(OpenKey, "1");
        return true;
    });
    if (!isPaid) return false;
    IsAwaitingAnswer = true;
    ReportCoins(-Cost);
    return true;
}

void TeamPayment::Settle(bool isTeamFounded) {
    if (!IsOpen()) return;
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    if (isTeamFounded) return properties.UnsetKey(OpenKey);
    InventoryService& inventory = InventoryService::Instance();
    InventoryChangedData::CacheCurrentInventory();
    inventory.ChangeTogether([&] {
        properties.UnsetKey(OpenKey);
        inventory.AddItemAmount(InventoryType::Coin, Cost);
        return true;
    });
    ReportCoins(Cost);
}

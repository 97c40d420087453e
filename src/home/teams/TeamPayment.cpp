#include "home/teams/TeamPayment.h"

#include "analytics/InventoryChangedData.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"

static constexpr const char* OpenKey = "team_creation_paid";

static bool ChangeCoins(int amount, const std::function<bool()>& change) {
    return InventoryChangedData::ChangeAndReport(InventoryChangedData::CreateTeam, InventoryType::Coin, amount,
                                                 [&] { return InventoryService::Instance().ChangeTogether(change); });
}

bool TeamPayment::IsOpen() const { return UserPropertiesDao::Instance().HasKey(OpenKey); }

bool TeamPayment::Pay() {
    const bool isPaid = ChangeCoins(-Cost, [] {
        if (!InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, Cost)) return false;
        UserPropertiesDao::Instance().SetKey(OpenKey, "1");
        return true;
    });
    if (isPaid) IsAwaitingAnswer = true;
    return isPaid;
}

void TeamPayment::Settle(bool isTeamFounded) {
    if (!IsOpen()) return;
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    if (isTeamFounded) return properties.UnsetKey(OpenKey);
    ChangeCoins(Cost, [&] {
        properties.UnsetKey(OpenKey);
        InventoryService::Instance().AddItemAmount(InventoryType::Coin, Cost);
        return true;
    });
}

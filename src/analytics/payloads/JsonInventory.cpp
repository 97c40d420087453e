#include "analytics/payloads/JsonInventory.h"

#include "analytics/payloads/JsonBuilding.h"
#include "data/inbox/InboxDao.h"
#include "data/inventory/InventoryService.h"
#include "events/marathon/MarathonEventService.h"

JsonInventory::JsonInventory(bool initialize) {
    if (!initialize) return;
    const InventoryService& inventory = InventoryService::Instance();
    const auto secondsLeft = [&](InventoryType type) { return inventory.GetItemData(type)->GetRemainingTime(); };
    coin = inventory.Coins();
    hammer = inventory.GetItemAmount(InventoryType::Hammer);
    wreckingball = inventory.GetItemAmount(InventoryType::AnvilAndGlove);
    dice = inventory.GetItemAmount(InventoryType::Dice);
    rocket = inventory.GetItemAmount(InventoryType::Rocket);
    bomb = inventory.GetItemAmount(InventoryType::Bomb);
    plane = inventory.GetItemAmount(InventoryType::Plane);
    lives = inventory.GetItemAmount(InventoryType::Life);
    inbox_lives = InboxDao::Instance().GetCount();  // includes lives that still fly there
    unlimited_lives_sec = secondsLeft(InventoryType::UnlimitedLife);
    unlimited_rocket_sec = secondsLeft(InventoryType::UnlimitedRocket);
    unlimited_bomb_sec = secondsLeft(InventoryType::UnlimitedBomb);
    unlimited_plane_sec = secondsLeft(InventoryType::UnlimitedPlane);
    double_cube_sec = std::max(0, int(MarathonEventService::Instance().ScoreMultiplierRemainingTime()));
    star = inventory.TaskStarCount();
}

Json JsonInventory::Serialize() const {
    return JsonObject({{"coin", coin},
                       {"hammer", hammer},
                       {"wreckingball", wreckingball},
                       {"dice", dice},
                       {"rocket", rocket},
                       {"bomb", bomb},
                       {"plane", plane},
                       {"lives", lives},
                       {"inbox_lives", inbox_lives},
                       {"unlimited_lives_sec", unlimited_lives_sec},
                       {"unlimited_rocket_sec", unlimited_rocket_sec},
                       {"unlimited_bomb_sec", unlimited_bomb_sec},
                       {"unlimited_plane_sec", unlimited_plane_sec},
                       {"double_cube_sec", double_cube_sec},
                       {"star", star}});
}

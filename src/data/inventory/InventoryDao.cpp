#include "data/inventory/InventoryDao.h"

#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "app/time/TimeService.h"
#include "data/inventory/LifeService.h"
#include "protocol/core/inventoryMetaData.pb.h"

using Tessar::Protobuf::Messages::InventoryMetaData;

std::string InventoryEntity::ToString() const { return Format("Inventory Type: {0} | Amount: {1}", Id, Amount); }

InventoryDao::InventoryDao(DatabaseService& database)
    : DefaultDao(database, "inventory", "(id INTEGER NOT NULL PRIMARY KEY, amount INTEGER NOT NULL);") {}

void InventoryDao::PrepareTable() {
    // Read this first: it uses another table, which must not be created inside this table's transaction.
    if (!DoesTableExist()) _initialCoinAmount = CoinAbTestService::Instance().RewardController().InitialCoinAmount();
    DefaultDao::PrepareTable();
    ReadAmounts();
}

void InventoryDao::CreateTable() {
    using enum InventoryType;
    DefaultDao::CreateTable();
    const std::pair<InventoryType, int> newPlayer[] = {
        {Life, LifeService::MaxLifeAmount},
        {LastLifeUsedTime, 0},
        {Coin, _initialCoinAmount},
        {Level, 1},
        {Star, 0},
        {Hammer, 3},
        {AnvilAndGlove, 3},
        {Dice, 3},
        {Rocket, 3},
        {Bomb, 3},
        {Plane, 3},
        {UnlimitedLife, 0},
        {UnlimitedHammer, 0},
        {UnlimitedWreckingBall, 0},
        {UnlimitedDice, 0},
        {UnlimitedRocket, 0},
        {UnlimitedBomb, 0},
        {UnlimitedPlane, 0},
        {InventoryType::Data, 0},
        {LastDidaRuvuClaim, 0},
        {TaskStar, 0},
        {Episode, 1},
        {Action, 0},
    };
    for (const auto& [type, amount] : newPlayer) InsertEntity(std::make_shared<InventoryEntity>(type, amount));
}

void InventoryDao::ReadAmounts() {
    _amounts.clear();
    for (const Entity& entity : GetAllEntries()) _amounts[InventoryType(entity->Id)] = entity->Amount;
}

int64_t InventoryDao::GetInventoryLongAmount(InventoryType inventoryId) const {
    const auto found = _amounts.find(inventoryId);
    return found == _amounts.end() ? 0 : found->second;
}

void InventoryDao::SetItemAmount(InventoryType inventoryId, int64_t amount) {
    InsertOrUpdateEntity(std::make_shared<InventoryEntity>(inventoryId, amount));
}

void InventoryDao::InsertEntity(const Entity& entity) {
    DefaultDao::InsertEntity(entity);
    _amounts[InventoryType(entity->Id)] = entity->Amount;
}

void InventoryDao::UpdateEntity(const Entity& entity) {
    DefaultDao::UpdateEntity(entity);
    _amounts[InventoryType(entity->Id)] = entity->Amount;
}

bool InventoryDao::ChangeTogether(const std::function<bool()>& change) {
    try {
        DatabaseTransaction transaction(Database);
        const bool answer = change();
        transaction.Commit();
        return answer;
    } catch (...) {
        ReadAmounts();  // nothing of it was stored
        throw;
    }
}

// ---- from the server ----

bool InventoryDao::UpdateFromBackend(const InventoryMetaData& snapshot, const InventoryMetaData& delta) {
    return ChangeTogether([&] {
        UpdateInventory(snapshot);
        return TryUpdateWithDeltaInventory(delta);
    });
}

void InventoryDao::UpdateInventory(const InventoryMetaData& snapshot) {
    using enum InventoryType;
    const std::pair<InventoryType, int64_t> amounts[] = {
        {Life, snapshot.life()},
        {LastLifeUsedTime, snapshot.lastusedlife()},
        {Coin, snapshot.coins()},
        {Level, snapshot.level()},
        {Star, snapshot.stars()},
        {Hammer, snapshot.booster1()},
        {AnvilAndGlove, snapshot.booster2()},
        {Dice, snapshot.booster3()},
        {Rocket, snapshot.prelevel1()},
        {Bomb, snapshot.prelevel2()},
        {Plane, snapshot.prelevel3()},
        {InventoryType::Data, snapshot.data()},
        {LastDidaRuvuClaim, snapshot.lastdidaruvuclaim()},
        {TaskStar, snapshot.taskstars()},
        {Episode, snapshot.episode()},
        {Action, snapshot.actions()},
    };
    for (const auto& [type, amount] : amounts) SetItemAmount(type, amount);

    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    const std::pair<InventoryType, int> secondsLeft[] = {
        {UnlimitedLife, snapshot.unlimitedlife()},       {UnlimitedRocket, snapshot.unlimitedprelevel1()},
        {UnlimitedBomb, snapshot.unlimitedprelevel2()},  {UnlimitedPlane, snapshot.unlimitedprelevel3()},
        {UnlimitedHammer, snapshot.unlimitedbooster1()}, {UnlimitedWreckingBall, snapshot.unlimitedbooster2()},
        {UnlimitedDice, snapshot.unlimitedbooster3()},
    };
    // 0 may also mean that the server doesn't know, so a local timer keeps running.
    for (const auto& [type, seconds] : secondsLeft)
        if (seconds > 0) SetItemAmount(type, now + seconds);
}

bool InventoryDao::TryUpdateWithDeltaInventory(const InventoryMetaData& delta) {
    using enum InventoryType;
    bool isChanged = false;
    const auto apply = [&](int64_t field, auto&& change) {  // a field that was not sent reads as 0
        if (field == 0) return;
        change();
        isChanged = true;
    };
    const auto add = [&](InventoryType type, int field, int64_t limit = std::numeric_limits<int64_t>::max()) {
        apply(field,
              [&] { SetItemAmount(type, std::clamp<int64_t>(int64_t(GetInventoryAmount(type)) + field, 0, limit)); });
    };
    const auto set = [&](InventoryType type, int field) { apply(field, [&] { SetItemAmount(type, field); }); };
    const auto setOrClear = [&](InventoryType type, int64_t field) {
        apply(field, [&] { SetItemAmount(type, field == -1 ? 0 : field); });
    };
    const auto extend = [&](InventoryType type, int field) {
        apply(field, [&] { UpdateUnlimitedItemAmount(type, field); });
    };

    add(Life, delta.life(), LifeService::MaxLifeAmount);
    add(Coin, delta.coins());
    set(Level, delta.level());
    set(Star, delta.stars());
    add(Hammer, delta.booster1());
    add(AnvilAndGlove, delta.booster2());
    add(Dice, delta.booster3());
    add(Rocket, delta.prelevel1());
    add(Bomb, delta.prelevel2());
    add(Plane, delta.prelevel3());
    extend(UnlimitedLife, delta.unlimitedlife());
    extend(UnlimitedHammer, delta.unlimitedbooster1());
    extend(UnlimitedWreckingBall, delta.unlimitedbooster2());
    extend(UnlimitedDice, delta.unlimitedbooster3());
    extend(UnlimitedRocket, delta.unlimitedprelevel1());
    extend(UnlimitedBomb, delta.unlimitedprelevel2());
    extend(UnlimitedPlane, delta.unlimitedprelevel3());
    setOrClear(LastDidaRuvuClaim, delta.lastdidaruvuclaim());
    setOrClear(TaskStar, delta.taskstars());
    setOrClear(Episode, delta.episode());
    setOrClear(Action, delta.actions());
    return isChanged;
}

void InventoryDao::UpdateUnlimitedItemAmount(InventoryType type, int deltaSeconds) {
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    const int64_t end = std::max<int64_t>(now, GetInventoryAmount(type)) + deltaSeconds;
    SetItemAmount(type, end < now ? 0 : end);
}

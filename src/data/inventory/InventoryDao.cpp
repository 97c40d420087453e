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

/// All but the unlimited items.
static std::map<InventoryType, int64_t> AmountsOf(const InventoryMetaData& inventory) {
    using enum InventoryType;
    return {
        {Life, inventory.life()},
        {LastLifeUsedTime, inventory.lastusedlife()},
        {Coin, inventory.coins()},
        {Level, inventory.level()},
        {Star, inventory.stars()},
        {Hammer, inventory.booster1()},
        {AnvilAndGlove, inventory.booster2()},
        {Dice, inventory.booster3()},
        {Rocket, inventory.prelevel1()},
        {Bomb, inventory.prelevel2()},
        {Plane, inventory.prelevel3()},
        {InventoryType::Data, inventory.data()},
        {LastDidaRuvuClaim, inventory.lastdidaruvuclaim()},
        {TaskStar, inventory.taskstars()},
        {Episode, inventory.episode()},
        {Action, inventory.actions()},
    };
}

static std::map<InventoryType, int> SecondsLeftOf(const InventoryMetaData& inventory) {
    using enum InventoryType;
    return {
        {UnlimitedLife, inventory.unlimitedlife()},       {UnlimitedRocket, inventory.unlimitedprelevel1()},
        {UnlimitedBomb, inventory.unlimitedprelevel2()},  {UnlimitedPlane, inventory.unlimitedprelevel3()},
        {UnlimitedHammer, inventory.unlimitedbooster1()}, {UnlimitedWreckingBall, inventory.unlimitedbooster2()},
        {UnlimitedDice, inventory.unlimitedbooster3()},
    };
}

static constexpr bool IsCounted(InventoryType type) {
    return type == InventoryType::Life || type == InventoryType::Coin ||
           (type >= InventoryType::Hammer && type <= InventoryType::Plane);
}

bool InventoryDao::UpdateFromBackend(const InventoryMetaData& sent, const InventoryMetaData& received,
                                     const InventoryMetaData& delta) {
    return ChangeTogether([&] {
        UpdateInventory(sent, received);
        const bool isMerged = std::ranges::any_of(
            AmountsOf(received), [&](const auto& item) { return GetInventoryLongAmount(item.first) != item.second; });
        return TryUpdateWithDeltaInventory(delta) || isMerged;
    });
}

void InventoryDao::UpdateInventory(const InventoryMetaData& sent, const InventoryMetaData& received) {
    using enum InventoryType;
    const std::map before = AmountsOf(sent), amounts = AmountsOf(received);
    const auto isOther = [&](InventoryType type) { return amounts.at(type) != before.at(type); };
    // These only fit each other, so all are taken from the same side.
    const auto progress = {Level, Star, TaskStar, Episode, Action};
    const bool isOtherProgress = std::ranges::any_of(progress, isOther);
    for (const auto& [type, amount] : amounts) {
        const int64_t gainedSince = GetInventoryLongAmount(type) - before.at(type);
        if (IsCounted(type))
            SetItemAmount(type, std::max<int64_t>(amount + gainedSince, 0));
        else if (std::ranges::count(progress, type) ? isOtherProgress : isOther(type))
            SetItemAmount(type, amount);
    }

    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    const std::map secondsBefore = SecondsLeftOf(sent);
    for (const auto& [type, seconds] : SecondsLeftOf(received)) {
        // The server doesn't know the timer, or returns what it was sent some seconds ago. The local one is right.
        if (seconds <= 0 || seconds == secondsBefore.at(type)) continue;
        const int64_t gainedSince = GetInventoryLongAmount(type) - now - secondsBefore.at(type);
        SetItemAmount(type, now + seconds + std::max<int64_t>(gainedSince, 0));
    }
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
    const int64_t end = std::max(now, GetInventoryLongAmount(type)) + deltaSeconds;
    SetItemAmount(type, end < now ? 0 : end);
}

#include "analytics/PurchaseExcessHandler.h"
#include "data/PlayerData.h"
#include "data/inbox/InboxDao.h"
#include "data/inventory/InventoryDao.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "data/inventory/LifeService.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "protocol/MakeMessage.h"
#include "protocol/core/inventoryMetaData.pb.h"

namespace {

class Inventory : public PlayerData {
protected:
    using InventoryMetaData = Tessar::Protobuf::Messages::InventoryMetaData;
    static InventoryMetaData Message(const std::string& text) {
        return static_cast<const InventoryMetaData&>(*Make<InventoryMetaData>(text));
    }
    static InventoryService& Own() { return InventoryService::Instance(); }
};

}  // namespace

TEST_F(Inventory, GivesANewPlayerTheStartingAmounts) {
    EXPECT_EQ(InventoryDao::Instance().GetAllEntries().size(), 23u);
    EXPECT_EQ(
        Own().GetInventoryMetaData().ShortDebugString(),
        "coins: 2000 level: 1 life: 5 booster1: 3 booster2: 3 booster3: 3 prelevel1: 3 prelevel2: 3 prelevel3: 3 episode: 1");
}

TEST_F(Inventory, CapsAndCounts) {
    int coinChanges = 0;
    const auto counting = Own().OnCoinsAmountChanged.Subscribe([&] { ++coinChanges; });
    struct Case {
        InventoryType id;
        int64_t amount;
        bool forced;
        int64_t stored;
    };
    for (const auto& [id, amount, forced, stored] : {Case{InventoryType::Hammer, 150, false, 99},
                                                     {InventoryType::Hammer, 150, true, 150},
                                                     {InventoryType::Plane, 100, false, 99},
                                                     {InventoryType::Coin, 100'000, false, 100'000},
                                                     {InventoryType::Coin, -4, false, 0}}) {
        Own().SetItemAmount(id, amount, {.forced = forced, .sync = false});
        EXPECT_EQ(Own().GetItemAmount(id), stored);
    }
    EXPECT_EQ(coinChanges, 2);
    Own().AddItemAmount(InventoryType::Coin, 300);
    EXPECT_FALSE(Own().TrySpendItemAmount(InventoryType::Coin, 500));
    EXPECT_TRUE(Own().TrySpendItemAmount(InventoryType::Coin, 200));
    Restart();
    EXPECT_EQ(Own().Coins(), 100);
    EXPECT_EQ(Own().GetItemAmount(InventoryType::Hammer), 150);
    EXPECT_EQ(ReadLog("Insufficient amount").back(),
              "Info | Inventory: Insufficient amount of inventory entry with id: 2. Required: 500 - Available: 300");
}

TEST_F(Inventory, LeavesWhatWasBoughtBeyondTheLimit) {
    Own().SetItemAmount(InventoryType::Hammer, 150, {.forced = true, .sync = false});
    EXPECT_TRUE(Own().TrySpendItemAmount(InventoryType::Hammer, 1));
    EXPECT_EQ(Own().GetItemAmount(InventoryType::Hammer), 149);
    struct Case {
        int amount;
        bool forced;
        int stored;
    };
    for (const auto& [amount, forced, stored] :
         {Case{3, false, 149}, {1, true, 150}, {-60, false, 90}, {20, false, 99}}) {
        Own().AddItemAmount(InventoryType::Hammer, amount, {.forced = forced, .sync = false});
        EXPECT_EQ(Own().GetItemAmount(InventoryType::Hammer), stored) << amount;
    }
}

TEST_F(Inventory, KeepsTheCoinsWhenWhatTheyBuyCannotBeStored) {
    LifeService::Instance().AddLives(-2);
    int shownCoins = 0;
    const auto showing = Own().OnCoinsAmountChanged.Subscribe([&] { shownCoins = Own().Coins(); });
    DatabaseService& database = *ScopeManager::UserDataScope()->GetService<DatabaseService>();
    database.ExecuteUpdate(
        "CREATE TRIGGER full BEFORE UPDATE ON inventory WHEN new.id IN (1, 10) BEGIN SELECT RAISE(ABORT, 'disk full'); END");
    EXPECT_THROW(BuyBoosterDialog::TryPurchaseBooster(InventoryType::Hammer, BuyBoosterDialog::HammerCost, 3),
                 DatabaseError);
    EXPECT_EQ(shownCoins, 2000);
    EXPECT_THROW(OutOfLivesDialog::TryPurchaseRefill(""), DatabaseError);
    EXPECT_EQ(Own().Coins(), 2000);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 3);
    Restart();
    EXPECT_EQ(Own().Coins(), 2000);
}

TEST_F(Inventory, KeepsAPurchaseThatCannotBeReported) {
    Own().SetCoins(10'000);
    LifeService::Instance().AddLives(-2);
    InboxDao::Instance().DropTable();  // the report counts its rows
    EXPECT_TRUE(BuyBoosterDialog::TryPurchaseBooster(InventoryType::Hammer, BuyBoosterDialog::HammerCost, 3));
    EXPECT_TRUE(OutOfLivesDialog::TryPurchaseRefill(""));
    EXPECT_FALSE(ReadLog("Reporting a change of the inventory failed").empty());
    Restart();
    EXPECT_EQ(Own().Coins(), 10'000 - BuyBoosterDialog::HammerCost - OutOfLivesDialog::RefillCost);
    EXPECT_EQ(Own().GetItemAmount(InventoryType::Hammer), 6);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
}

TEST_F(Inventory, GivesAllThatWasPaidForOnTopOfADamagedAmount) {
    InventoryDao::Instance().SetItemAmount(InventoryType::Coin, -5);
    PurchaseExcessHandler excess;
    const int allowed = excess.Check(InventoryType::Coin, 1000);
    EXPECT_EQ(allowed, 1000);
    Own().AddItemAmount(InventoryType::Coin, allowed, {.forced = true});
    EXPECT_EQ(Own().Coins(), 1000);
}

TEST_F(Inventory, RunsUnlimitedItems) {
    Own().SetItemAmount(InventoryType::UnlimitedRocket, Now() - 3600, {.sync = false});
    EXPECT_FALSE(Own().GetItemData(InventoryType::Rocket)->IsUnlimited());
    Own().AddItemAmount(InventoryType::UnlimitedRocket, 600, {.sync = false});  // from now, as the old period is over
    Own().AddUnlimitedAmount(InventoryType::UnlimitedRocket, 3100, {.sync = false});  // extends the running period
    Own().AddUnlimitedAmount(InventoryType::Rocket, 900, {.sync = false});            // has no period
    const auto rocket = Own().GetItemData(InventoryType::Rocket);
    EXPECT_EQ(rocket->EndTime, Now() + 3700);
    EXPECT_EQ(rocket->Amount, 3);
    EXPECT_EQ(rocket->ToString(), "01:01:40");
    EXPECT_EQ(InventoryItemModel(true, 0, int(Now() + 3600)).ToString(), "60:00");
    EXPECT_EQ(Own().GetInventoryMetaData().unlimitedprelevel1(), 3700);

    EXPECT_TRUE(Own().TrySpendItemAmount(InventoryType::Rocket, 1));
    EXPECT_EQ(Own().GetItemAmount(InventoryType::Rocket), 3);
    EXPECT_TRUE(Own().TrySpendItemAmount(InventoryType::Rocket, 1, {.bypassUnlimitedType = true}));
    EXPECT_EQ(Own().GetItemAmount(InventoryType::Rocket), 2);
    SetNow(Noon + 4000);
    EXPECT_FALSE(Own().GetItemData(InventoryType::UnlimitedRocket)->IsUnlimited());
    EXPECT_FALSE(Own().GetItemData(InventoryType::LastLifeUsedTime));
}

TEST_F(Inventory, TakesOverTheServersSnapshot) {
    Own().AddUnlimitedAmount(InventoryType::UnlimitedLife, 600, {.sync = false});
    const int end = Own().GetItemAmount(InventoryType::UnlimitedLife);
    const std::string snapshot =
        "coins: 70 level: 40 life: 2 booster1: 120 unlimitedPrelevel2: 3600 lastUsedLife: 5 data: 6 episode: 3 actions: 0x10000000000 ";
    Own().UpdateInventoryFromBackend(Own().GetInventoryMetaData(), Message(snapshot), Message(""));
    EXPECT_EQ(
        Own().GetInventoryMetaData().ShortDebugString(),
        "coins: 70 level: 40 life: 2 booster1: 120 unlimitedPrelevel2: 3600 unlimitedLife: 600 lastUsedLife: 5 data: 6 episode: 3 actions: 1099511627776");
    EXPECT_EQ(Own().GetItemAmount(InventoryType::UnlimitedLife), end);

    const InventoryMetaData sent = Own().GetInventoryMetaData();
    SetNow(Noon + 10);
    Own().UpdateInventoryFromBackend(sent, sent, Message(""));
    EXPECT_EQ(Own().GetItemAmount(InventoryType::UnlimitedLife), end) << "a slow reply is no gift";

    // A reply without an inventory: what the player has stays.
    Own().UpdateInventoryFromBackend(Own().GetInventoryMetaData(), Message(""), Message("coins: 5"));
    EXPECT_EQ(Own().Coins(), 70);
    Restart();
    EXPECT_EQ(Own().CurrentLevel(), 40);
}

TEST_F(Inventory, AppliesTheServersChanges) {
    struct Case {
        const char* delta;
        InventoryType type;
        int64_t before, after;
    };
    const int64_t now = Now();
    const Case cases[] = {
        {"life: 3", InventoryType::Life, 4, 5},
        {"life: -9", InventoryType::Life, 4, 0},
        {"coins: -100", InventoryType::Coin, 70, 0},
        {"level: 40", InventoryType::Level, 7, 40},
        {"stars: 2", InventoryType::Star, 7, 2},
        {"booster1: 98", InventoryType::Hammer, 3, 101},
        {"prelevel3: -1", InventoryType::Plane, 3, 2},
        {"unlimitedBooster1: -7200", InventoryType::UnlimitedHammer, now + 600, 0},
        {"unlimitedBooster1: -100", InventoryType::UnlimitedHammer, now + 600, now + 500},
        {"unlimitedLife: 60", InventoryType::UnlimitedLife, now - 600, now + 60},
        {"unlimitedPrelevel3: 60", InventoryType::UnlimitedPlane, now + 600, now + 660},
        {"taskStars: -1", InventoryType::TaskStar, 7, 0},
        {"actions: 0x10000000000", InventoryType::Action, 7, int64_t(1) << 40},
        {"lastUsedLife: 9", InventoryType::LastLifeUsedTime, 7, 7},
        {"data: 9", InventoryType::Data, 7, 7},
    };
    for (const auto& [delta, type, before, after] : cases) {
        SCOPED_TRACE(delta);
        InventoryDao& dao = InventoryDao::Instance();
        dao.SetItemAmount(type, before);
        const InventoryMetaData sent = Own().GetInventoryMetaData();
        const bool isChanged = dao.UpdateFromBackend(sent, sent, Message(delta));
        EXPECT_EQ(isChanged, type != InventoryType::LastLifeUsedTime && type != InventoryType::Data);
        EXPECT_EQ(dao.GetInventoryLongAmount(type), after);
    }
}

TEST_F(Inventory, IsUnchangedWhenAServerUpdateCannotBeStored) {
    DatabaseService& database = *ScopeManager::UserDataScope()->GetService<DatabaseService>();
    Own().SetCoins(70);
    database.ExecuteUpdate(
        "CREATE TRIGGER full BEFORE UPDATE ON inventory WHEN new.id=62 BEGIN SELECT RAISE(ABORT, 'disk full'); END");
    EXPECT_THROW(Own().UpdateInventoryFromBackend(Own().GetInventoryMetaData(), Message("coins: 5 level: 9"),
                                                  Message("coins: 1")),
                 DatabaseError);
    EXPECT_EQ(Own().Coins(), 70);
    EXPECT_EQ(Own().CurrentLevel(), 1);
    EXPECT_EQ(InventoryDao::Instance().FindByPrimaryKey(int(InventoryType::Coin))->Amount, 70);
}

TEST_F(Inventory, KeepsFlagsOfThePlayer) {
    InventoryUserTypeHelper& type = InventoryUserTypeHelper::Instance();
    type.SetUserTypePaid(true);
    EXPECT_EQ(Own().Data(), 2);
    type.SetLevelMoveSegment(5);
    EXPECT_EQ(Own().Data(), 22);
    EXPECT_THROW(type.SetLevelMoveSegment(8), std::out_of_range);
    EXPECT_TRUE(type.UserTypePaid());
    EXPECT_EQ(type.LevelMoveSegment(), 5);
}

TEST(InventoryTypes, HaveCountedAndUnlimitedVariants) {
    struct Case {
        int type, counted, unlimited, item;
    };
    for (const auto& [type, counted, unlimited, item] : {Case{1, 1, 30, 0},
                                                         {30, 1, 30, 0},
                                                         {2, 2, 2, 0},
                                                         {11, 11, 41, 0},
                                                         {20, 20, 31, 2},
                                                         {31, 20, 31, 2},
                                                         {21, 21, 32, 3},
                                                         {33, 22, 33, 5}}) {
        EXPECT_EQ(InventoryTypeUtil::GetVariant(InventoryType(type), false), InventoryType(counted));
        EXPECT_EQ(InventoryTypeUtil::GetVariant(InventoryType(type), true), InventoryType(unlimited));
        EXPECT_EQ(InventoryTypeUtil::GetItemType(InventoryType(type)), item);
        if (item) EXPECT_EQ(InventoryTypeUtil::GetInventoryType(item, true), InventoryType(unlimited));
    }
    EXPECT_EQ(InventoryTypeUtil::GetInventoryType(4, false), InventoryType::None);
}

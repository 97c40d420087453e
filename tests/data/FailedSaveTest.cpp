#include "analytics/local/InstallationId.h"
#include "data/PlayerData.h"
#include "data/SavedRows.h"
#include "data/StorageFaults.h"
#include "data/database/SaveFolderLock.h"
#include "data/inbox/InboxDao.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Format.h"

namespace {

class FailedSave : public PlayerData {
protected:
    using Fault = std::shared_ptr<void>;
    static Fault Locked() { return std::make_shared<LockedFile>(Path("ud0")); }
    static Fault Full() { return std::make_shared<FullDisk>(); }
    static Fault ReadOnly() { return std::make_shared<ReadOnlyFolder>(Files::PersistentFolder()); }

    static std::string Path(const std::string& name) { return DatabaseHelperService::GetDatabasePath(name); }
    static int Coins() { return InventoryService::Instance().Coins(); }
    static void SetCoins(int coins) { InventoryService::Instance().SetCoins(coins); }

    /// Leaves the files as a killed game does, with the latest changes in the log.
    void Kill() {
        const std::string file = *Files::Read(Path("ud0")), log = *Files::Read(Path("ud0-wal"));
        Quit();
        Files::Write(Path("ud0"), file);
        Files::Write(Path("ud0-wal"), log);
    }
};

}  // namespace

TEST_F(FailedSave, TheGameGoesOnFromItsSaveAndStoresItLater) {
    int coins = 100;
    for (const auto makeFault : {Locked, Full, ReadOnly}) {
        for (const bool wasKilled : {false, true}) {
            SCOPED_TRACE(coins);
            SetCoins(++coins);
            wasKilled ? Kill() : Quit();

            Fault fault = makeFault();
            Start();
            EXPECT_EQ(Coins(), coins);
            SetCoins(0);
            EXPECT_EQ(Coins(), 0);
            EXPECT_FALSE(DatabaseHelperService::TrySave());
            Restart();
            EXPECT_EQ(Coins(), coins);  // the file is as it was

            SetCoins(++coins);
            fault.reset();
            EXPECT_TRUE(DatabaseHelperService::TrySave());
            Restart();
            EXPECT_EQ(Coins(), coins);
        }
    }
}

TEST_F(FailedSave, ATransactionStaysWholeWhenTheDiskFillsUpInTheMiddle) {
    InboxDao& inbox = InboxDao::Instance();
    DatabaseService& database = *ScopeManager::UserDataScope()->GetService<DatabaseService>();
    for (const bool commits : {false, true}) {
        database.ExecuteUpdate("PRAGMA max_page_count=1");  // stops the file at its present size
        {
            DatabaseTransaction transaction(database);
            inbox.AddEntity("fits", 1);
            EXPECT_TRUE(database.IsSaved());
            inbox.AddEntity(std::string(20'000, 'x'), 1);
            EXPECT_FALSE(database.IsSaved());
            if (commits) transaction.Commit();
        }
        EXPECT_EQ(inbox.GetCount(), commits ? 2 : 0);
        if (!commits) EXPECT_TRUE(database.TrySave());
    }
    Restart();  // closing saves too
    EXPECT_EQ(InboxDao::Instance().GetCount(), 2);
}

TEST_F(FailedSave, TheFirstLoginKeepsThePlayersProgress) {
    SetCoins(111);
    Quit();
    Fault fault = ReadOnly();
    Start();
    SetCoins(222);
    UserService::SetUser(4711);
    EXPECT_EQ(Coins(), 222);

    // Only the device's database gets saved, which now names a user without a file.
    Quit();
    fault.reset();
    Start();
    GeneralDao::Instance().SetCurrentUserId(4711);
    Restart();
    EXPECT_EQ(Coins(), 111);
}

TEST_F(FailedSave, ANewPlayerIsStoredLaterButNeverOverAnotherSave) {
    SetCoins(111);
    Quit();
    const std::string save = *Files::Read(Path("ud0"));
    for (const bool saveAppears : {false, true}) {
        Files::Delete(Path("ud0"));
        Fault fault = Full();
        Start();
        SetCoins(222);
        fault.reset();
        if (saveAppears) Files::Write(Path("ud0"), save);
        EXPECT_EQ(DatabaseHelperService::TrySave(), !saveAppears);
        Restart();
        EXPECT_EQ(Coins(), saveAppears ? 111 : 222);
        Quit();
    }
}

TEST_F(FailedSave, ADeletedFolderIsMadeAgainWithTheLogin) {
    UserService::SetUser(4711, "secret");
    const std::string id = InstallationId::ReadOrCreate();
    for (const bool isInTheWay : {true, false}) {
        SCOPED_TRACE(isInTheWay);
        Files::Delete(Files::PersistentFolder());
        if (isInTheWay) Files::Write(Files::PersistentFolder(), "a file, so there can be no folder");
        SetCoins(222);
        EXPECT_EQ(DatabaseHelperService::TrySave(), !isInTheWay);
        Files::Delete(Files::PersistentFolder());
        EXPECT_TRUE(DatabaseHelperService::TrySave());
        EXPECT_NE(SavedRows({"inventory"}).find(" 222\n"), std::string::npos);
        EXPECT_EQ(Files::Read(Path(InstallationId::FileName)), id);
        EXPECT_TRUE(Files::Exists(Path("secrets.key")) && Files::Exists(Path("secrets.dat")));
    }
    Restart();
    EXPECT_EQ(Coins(), 222);
    EXPECT_EQ(UserService::Instance().UserId(), 4711);

    // Another file in its place may be a save that somebody has put back.
    Quit();
    const std::string save = *Files::Read(Path("ud4711"));
    Start();
    Files::Write(Path("ud4711"), save);
    SetCoins(333);
    EXPECT_FALSE(DatabaseHelperService::TrySave());
    Restart();
    EXPECT_EQ(Coins(), 222);
}

TEST_F(FailedSave, AFolderThatComesBackGetsTheLatestProgress) {
    const std::string folder = Files::PersistentFolder(), away = folder + "-away";
    int coins = 100;
    for (const bool canBeMadeAnew : {true, false}) {
        SCOPED_TRACE(canBeMadeAnew);
        SetCoins(++coins);
        // As with a stick: its files keep their identity while it is out.
        ASSERT_TRUE(Files::Move(folder, away));
        if (!canBeMadeAnew) Files::Write(folder, "a file, so there can be no folder");
        SetCoins(++coins);
        EXPECT_EQ(DatabaseHelperService::TrySave(), canBeMadeAnew);
        SetCoins(++coins);
        ASSERT_TRUE(Files::Delete(folder) && Files::Move(away, folder));
        EXPECT_TRUE(DatabaseHelperService::TrySave());
        EXPECT_NE(SavedRows({"inventory"}).find(Format(" {0}\n", coins)), std::string::npos);
        Restart();
        EXPECT_EQ(Coins(), coins);
    }
}

/// On a full disk, each attempt to save deletes the log by which the save is recognised.
TEST_F(FailedSave, AFullStickGetsTheLatestProgressWhenRoomWasMadeOnIt) {
    const std::string folder = Files::PersistentFolder(), away = folder + "-away";
    for (const bool wasPlayedElsewhere : {true, false}) {
        SCOPED_TRACE(wasPlayedElsewhere);
        SetCoins(111);
        Fault fault = std::make_shared<FullDisk>(400'000);
        InboxDao::Instance().AddEntity(std::string(500'000, 'x'), 1);
        SetCoins(222);
        for (int i = 0; i < 2; ++i) EXPECT_FALSE(DatabaseHelperService::TrySave());
        EXPECT_FALSE(Files::Exists(Path("ud0-wal")));
        fault.reset();

        ASSERT_TRUE(Files::Move(folder, away));
        Files::Write(folder, "a file, so there can be no folder");
        EXPECT_FALSE(DatabaseHelperService::TrySave());
        ASSERT_TRUE(Files::Delete(folder) && Files::Move(away, folder));
        if (wasPlayedElsewhere) {
            sqlite3* save = nullptr;
            sqlite3_open(Path("ud0").c_str(), &save);
            EXPECT_EQ(sqlite3_exec(save, "UPDATE inventory SET amount=333 WHERE amount=111", nullptr, nullptr, nullptr),
                      SQLITE_OK);
            sqlite3_close(save);
        }
        EXPECT_EQ(DatabaseHelperService::TrySave(), !wasPlayedElsewhere);
        Restart();
        EXPECT_EQ(Coins(), wasPlayedElsewhere ? 333 : 222);
    }
}

TEST_F(FailedSave, AnotherSaveInItsPlaceKeepsItsLog) {
    SetCoins(111);
    Kill();
    const std::string file = *Files::Read(Path("ud0")), log = *Files::Read(Path("ud0-wal"));
    Start();
    SetCoins(222);
    Files::Write(Path("ud0"), file);
    Files::Write(Path("ud0-wal"), log);
    EXPECT_FALSE(DatabaseHelperService::TrySave());
    Restart();
    EXPECT_EQ(Coins(), 111);
}

TEST_F(FailedSave, ASecondGameFindsTheFolderTaken) {
    const std::string folder = Files::PersistentFolder() + "/new";
    {
        const SaveFolderLock first(folder);
        EXPECT_FALSE(first.IsTakenByAnotherGame());
        EXPECT_TRUE(SaveFolderLock(folder).IsTakenByAnotherGame());
    }
    EXPECT_FALSE(SaveFolderLock(folder).IsTakenByAnotherGame());

    const SaveFolderLock own(Files::PersistentFolder());
    Files::Delete(Files::PersistentFolder());
    EXPECT_TRUE(DatabaseHelperService::TrySave());
    EXPECT_TRUE(SaveFolderLock(Files::PersistentFolder()).IsTakenByAnotherGame()) << "it was made again";
}

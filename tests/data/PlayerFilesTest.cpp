/*
 * Checks which database file belongs to which player, and what becomes of it at a login, a first
 * start, a crash or damage. The general file, gd, remembers the current user, and each player has
 * a file named ud and the user id. Tests that touch the files call Quit before and Start after, so
 * that the game has none of them open meanwhile. A balance of 2000 coins is the sign of a new,
 * empty player file.
 */
#include <sqlite3.h>

#include "data/PlayerData.h"
#include "data/database/DatabaseService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/stores/UserPropertiesDao.h"

namespace {

class PlayerFiles : public PlayerData {
protected:
    static std::string Path(const std::string& name) { return DatabaseHelperService::GetDatabasePath(name); }
    static int Coins() { return InventoryService::Instance().Coins(); }
    static void SetCoins(int coins) { InventoryService::Instance().SetCoins(coins); }
};

}  // namespace

TEST_F(PlayerFiles, FollowThePlayer) {
    SetCoins(111);
    EXPECT_EQ(GeneralDao::Instance().CurrentUserId(), 0);

    // The first login takes over what was played before it, at once.
    UserService* const before = &UserService::Instance();
    // User 0's file becomes the file of 4711, so neither it nor its log may stay behind. The
    // services are made anew, and references taken before a change of user must not be used after
    // it.
    UserService::SetUser(4711, "secret");
    EXPECT_NE(&UserService::Instance(), before);
    EXPECT_EQ(Coins(), 111);
    EXPECT_EQ(UserService::Instance().UserId(), 4711);
    EXPECT_FALSE(Files::Exists(Path("ud0")));
    EXPECT_FALSE(Files::Exists(Path("ud0-wal")));
    SetCoins(222);

    UserService::SetUser(4711, "newer");  // the same player: nothing but the token changes
    EXPECT_EQ(ReadLog("UserDatabase with user id 4711 already open!").size(), 1u);
    EXPECT_EQ(UserService::Instance().Token(), "newer");

    // A refused login: somebody new.
    UserService::SetUser(0, "");
    EXPECT_EQ(Coins(), 2000);
    EXPECT_EQ(UserService::Instance().Token(), "");
    SetCoins(333);

    UserService::SetUser(4711, "again");  // has played here before: the file of user 0 stays
    EXPECT_EQ(Coins(), 222);
    UserService::SetUser(0);
    EXPECT_EQ(Coins(), 333);
    UserService::SetUser(12, "other");  // unknown here: goes on with that one
    EXPECT_EQ(Coins(), 333);

    Restart();
    EXPECT_EQ(GeneralDao::Instance().CurrentUserId(), 12);
    EXPECT_EQ(Coins(), 333);
    EXPECT_EQ(UserService::Instance().Token(), "other");
    EXPECT_EQ(ReadLog("Error |"), std::vector<std::string>());
}

TEST_F(PlayerFiles, MoveWithAllTheirChanges) {
    SetCoins(111);
    const DatabaseService& old = *ScopeManager::UserDataScope()->GetService<DatabaseService>();
    UserService::SetUser(4711);
    // The file now belongs to 4711. A closed service must refuse to write, or the old player's
    // code could still change the new player's data.
    EXPECT_FALSE(old.IsOpen());
    EXPECT_THROW(const_cast<DatabaseService&>(old).ExecuteUpdate("DELETE FROM inventory"),
                 DatabaseError);  // a stale reference to the old player's service
    EXPECT_EQ(Coins(), 111);
}

TEST_F(PlayerFiles, AreCopiedFromTheShippedOne) {
    Quit();
    const std::string packaged = Files::PackagedFolder(), persistent = Files::PersistentFolder();
    Files::SetFolders(persistent + "/shipped", persistent);
    ASSERT_TRUE(Files::Copy(Path("ud0"), persistent + "/shipped/ud"));
    // With no file for user 0, the next start has to copy the shipped one.
    Files::Delete(Path("ud0"));
    Start();
    EXPECT_EQ(Files::Size(Path("ud0")), Files::Size(persistent + "/shipped/ud"));
    Quit();

    // Unreadable: an empty one, and a line about it.
    Files::Delete(persistent + "/shipped/ud");
    // A folder under that name exists but cannot be read as a file.
    Files::CreateFolder(persistent + "/shipped/ud");
    Files::Delete(Path("ud0"));
    Start();
    EXPECT_EQ(Coins(), 2000);
    EXPECT_EQ(ReadLog("Error |").size(), 1u);
    Files::SetFolders(packaged, persistent);
}

TEST_F(PlayerFiles, StayInMemoryWhereNoneCanBeMade) {
    Quit();
    const std::string packaged = Files::PackagedFolder(), persistent = Files::PersistentFolder();
    // Nothing can be created below /proc, so the databases have no place on disk.
    Files::SetFolders(packaged, "/proc/nowhere");
    Start();
    SetCoins(111);
    EXPECT_EQ(Coins(), 111);
    Quit();
    Files::SetFolders(packaged, persistent);
}

TEST_F(PlayerFiles, AreSetAsideWhenDamaged) {
    UserService::SetUser(4711, "secret");
    SetCoins(111);
    UserPropertiesDao::Instance().SetNickname("Ann");
    Quit();
    // Read after Quit, when the changes are in the main files and not partly in a write-ahead log.
    const std::string general = *Files::Read(Path("gd")), player = *Files::Read(Path("ud4711"));
    std::string noise(player.size(), '\0');
    // The same noise in every run: byte 0 is 0, and byte 1 is 2654435761 >> 13 = 324027, cut to
    // 187.
    for (size_t i = 0; i < noise.size(); ++i) noise[i] = char(i * 2654435761u >> 13);
    std::string scratched = player;
    // Spoils only the second page of 4096 bytes. The first, with SQLite's header and the schema,
    // stays readable, so the other tables can be rescued.
    scratched.replace(4096, 4096, noise, 0, 4096);

    std::string renamed = player;  // one letter of a table's name, which SQLite doesn't check
    // The schema stores the type "table" directly before the name, so offset 6 is the "s" of
    // "user", which becomes "r". The length stays the same and the file still parses.
    renamed[renamed.find("tableuser_properties") + 6] ^= 1;

    struct Case {
        const char* name;
        const std::string* whole;
        std::string damaged;
        int coins;
        std::string nickname;
    };
    // Coins and nickname are what must be rescued. The first page alone yields nothing, while a
    // file without its last page still yields the nickname.
    const Case cases[] = {
        {"ud4711", &player, "", 2000, ""},
        {"ud4711", &player, player.substr(0, 50), 2000, ""},
        {"ud4711", &player, player.substr(0, 4096), 2000, ""},
        {"ud4711", &player, player.substr(0, player.size() - 4096), 2000, "Ann"},  // without the inventory
        {"ud4711", &player, noise, 2000, ""},
        {"ud4711", &player, renamed, 111, "Ann"},
        {"ud4711", &player, scratched, 111, ""},  // without the properties
        // Who played is found by the files that are still there.
        {"gd", &general, "", 111, "Ann"},
        {"gd", &general, general.substr(0, general.size() / 2), 111, "Ann"},
        {"gd", &general, noise, 111, "Ann"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.name) + " with " + std::to_string(c.damaged.size()) + " bytes");
        ASSERT_TRUE(Files::Write(Path(c.name), c.damaged) && Files::Write(Path(std::string(c.name) + "-wal"), "log"));
        const size_t errors = ReadLog("Error |").size();
        Start();
        // The log grows from case to case, so only the difference counts: one line for the damage,
        // and none for the restart below, which opens the repaired file.
        EXPECT_EQ(ReadLog("Error |").size(), errors + 1);
        EXPECT_EQ(UserService::Instance().UserId(), 4711);
        EXPECT_EQ(Coins(), c.coins);
        EXPECT_EQ(UserService::Instance().Nickname(), c.nickname);
        EXPECT_EQ(UserService::Instance().Token(), "secret");
        SetCoins(555);
        Restart();
        EXPECT_EQ(Coins(), 555);
        EXPECT_EQ(ReadLog("Error |").size(), errors + 1);
        Quit();

        int kept = 0;
        for (const std::string& name : DatabaseFiles()) {
            if (name.find(".damaged-") == std::string::npos) continue;
            // The damaged file and its log must be kept byte for byte. Deleting them here lets the
            // next case count two again.
            EXPECT_EQ(*Files::Read(Path(name)), name.ends_with("-wal") ? "log" : c.damaged) << name;
            Files::Delete(Path(name));
            ++kept;
        }
        EXPECT_EQ(kept, 2);
        // Both files are put back, because SetCoins has changed the player's file even where only
        // the general one was damaged.
        Files::Write(Path("gd"), general);
        Files::Write(Path("ud4711"), player);
    }
    Start();
}

TEST_F(PlayerFiles, SurviveALoginThatWasCutOff) {
    SetCoins(111);
    Quit();
    ASSERT_TRUE(Files::Move(Path("ud0"), Path("ud4711")));  // simulates a crash right after the rename
    // The general file still names user 0, whose file is gone. The start must go by the file it
    // finds instead of making a new player.
    Start();
    EXPECT_EQ(Coins(), 111);
    EXPECT_EQ(UserService::Instance().UserId(), 4711);
}

#include "analytics/local/InstallationId.h"
#include "backend/OnlineGame.h"
#include "data/StorageFaults.h"
#include "data/database/DatabaseHelperService.h"
#include "data/database/DatabaseService.h"
#include "game/StudioGame.h"
#include "protocol/core/syncInventoryMessage.pb.h"
#include "server/features/SessionRules.h"

namespace {

/// The server's copy of a player whose files are in trouble.
class ServerBackup : public OnlineGame {
protected:
    using Trouble = std::shared_ptr<void>;

    template <class T> Trouble Make(const std::string& name) { return std::make_shared<T>(folder + "/" + name); }
    Trouble Overwrite(const std::string& name, const std::string& content) {
        EXPECT_TRUE(Files::Write(folder + "/" + name, content));
        return nullptr;
    }

    Trouble ScratchTable(const std::string& name, const std::string& table) {
        constexpr size_t pageSize = 4096;
        const auto page = size_t(DatabaseService(folder + "/" + name, name)
                                     .ExecuteObjectQuery("SELECT rootpage FROM sqlite_master WHERE name=?", {table})
                                     .Integer());
        std::string content = *Files::Read(folder + "/" + name);
        return Overwrite(name, content.replace((page - 1) * pageSize, pageSize, pageSize, 'x'));
    }

    /// Unlike `Restart`, this does not expect the start to succeed. Returns true if it did.
    bool TryStart() {
        engine = std::make_unique<TestEngine>(TestEngine::Options{.game = &_game, .persistentFolder = folder});
        server->Attach();
        return engine->StepUntil([] { return IsAtHome() || IsInLevel(); }, 10);
    }
    void TearDown() override { engine.reset(); }

    std::string folder;

private:
    StudioGame _game;
};

}  // namespace

TEST_F(ServerBackup, ASaveInTroubleNeverPutsAnEmptyPlayerInItsPlace) {
    OpenOnline(8);
    Inventory().SetCoins(777);
    WaitForBackend();
    folder = Files::PersistentFolder();
    const int userId = UserId();
    const std::string save = DatabaseHelperService::GetUserDatabaseName(userId);

    const struct {
        const char* name;
        std::function<Trouble()> make;
        bool starts;
    } cases[] = {
        {"unreadable save", [&] { return Make<ForbiddenFile>(save); }, false},
        {"unreadable device database", [&] { return Make<ForbiddenFile>("gd"); }, false},
        {"unreadable login id", [&] { return Make<ForbiddenFile>(InstallationId::FileName); }, true},
        {"unreadable token", [&] { return Make<ForbiddenFile>("secrets.key"); }, true},
        {"locked save", [&] { return Make<LockedFile>(save); }, true},
        {"read-only folder", [&] { return Make<ReadOnlyFolder>(""); }, true},
        {"full disk", [] { return std::make_shared<FullDisk>(); }, true},
        {"damaged save", [&] { return Overwrite(save, std::string(5000, 'x')); }, true},
        {"save without a readable inventory", [&] { return ScratchTable(save, "inventory"); }, true},
        {"emptied save", [&] { return Overwrite(save, ""); }, true},
        {"damaged device database", [&] { return Overwrite("gd", std::string(5000, 'x')); }, true},
    };
    for (const auto& [name, make, starts] : cases) {
        SCOPED_TRACE(name);
        engine.reset();
        server->Requests().clear();

        Trouble trouble = make();
        ASSERT_EQ(TryStart(), starts);
        if (starts) {
            // A refused token leaves the game with an empty save until the next login.
            for (const bool isTokenRefused : {false, true}) {
                if (isTokenRefused) server->Order({Fault::TokenRevoked});
                Inventory().SendInventoryToBackend();
                for (int i = 0; i < 40; ++i) engine->StepUneven(2);
            }
            EXPECT_FALSE(server->Received<Messages::SyncInventoryMessage>().empty());
        } else {
            EXPECT_TRUE(server->Requests().empty());
        }
        const auto& backup = server->Get<StandIn::SessionRules>().SaveOf(userId).inventory;
        EXPECT_EQ(backup->level(), 8);
        EXPECT_EQ(backup->coins(), 777);

        RestartAfter([&] { trouble.reset(); });
        WaitForBackend();
        ASSERT_EQ(UserId(), userId);
        EXPECT_EQ(Inventory().CurrentLevel(), 8);
        EXPECT_EQ(Inventory().Coins(), 777);
        EXPECT_EQ(server->Players().size(), 1u);
    }
}

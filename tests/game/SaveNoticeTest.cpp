/*
 * Breaks the database files in which the game keeps the player's progress and checks which banner
 * appears and which progress survives. A test opens the game, then locks, forbids or overwrites a
 * file, or puts a folder in its place. It steps the engine until the banner shows the expected
 * title. Where the fault is lifted, the test goes on to check that the progress is back.
 */
#include "game/SaveNotice.h"

#include "app/ReadLog.h"
#include "app/scene/SceneManager.h"
#include "data/StorageFaults.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "engine/text/Text.h"
#include "game/StudioGame.h"
#include "game/WholeGame.h"
#include "level/extra_moves/EgoDialog.h"
#include "level/extra_moves/EgoService.h"
#include "server/InProcessServer.h"

namespace {

class UnwritableSave : public WholeGame {
protected:
    static std::string SavePath() { return DatabaseHelperService::GetDatabasePath("ud0"); }
    /// Returns an empty string while the banner is hidden.
    static std::string BannerTitle() {
        // The banner hangs below the application's own object, so this finds it in both scenes and
        // also while no scene is active.
        const SceneObject* const root = ScopeManager::ApplicationScope()->ScopeObject();
        const SaveNotice& notice = *root->Find("SaveNotice")->GetComponent<SaveNotice>();
        return notice.Banner->IsActive() ? notice.TitleText->GetText() : "";
    }
    // Waiting for "" means waiting until the banner is gone. An expected false costs the whole
    // time, here ten seconds.
    bool WaitForBanner(const std::string& title, float seconds = 10) {
        return engine->StepUntil([&] { return BannerTitle() == title; }, seconds);
    }
};

}  // namespace

TEST_F(UnwritableSave, ThePlayerIsToldInEachSceneAndLosesNothingOnceItWorksAgain) {
    OpenLevel(7);
    std::optional<LockedFile> fault(SavePath());
    Win();
    EXPECT_TRUE(WaitForBanner("Your progress can't be saved!"));
    // The banner must go first, or the check at home could be met by the one from the level.
    EXPECT_TRUE(WaitForBanner(""));

    SceneManager::Instance().OpenMainScene();
    ASSERT_TRUE(WaitForHome());
    EXPECT_TRUE(WaitForBanner("Your progress can't be saved!"));
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());

    fault.reset();
    EXPECT_TRUE(WaitForBanner("Saving works again!"));
    // Only what reached the disk survives this. Level 8 shows that the win of level 7, made under
    // the lock, was written afterwards.
    Restart();
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 8);
    ExpectNoErrors();
}

TEST_F(UnwritableSave, TheFreeExtraMovesAreGivenOnce) {
    OpenLevel(7);
    const LockedFile fault(SavePath());
    RunOutOfMoves();
    ASSERT_TRUE(WaitForDialog<EgoDialog>());
    Tap("BuyButton");
    engine->StepSeconds(2);
    EXPECT_FALSE(TopDialog());
    EXPECT_FALSE(EgoService::Instance().CanUseFreeEgo());
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(UnwritableSave, OneThatWasDamagedIsTold) {
    OpenHome(7);
    // The path is read while the game still runs; the write happens between its end and the next
    // start.
    RestartAfter([path = SavePath()] { Files::Write(path, std::string(5000, 'x')); });
    EXPECT_TRUE(WaitForBanner("Your progress was damaged!"));
    EXPECT_TRUE(WaitForBanner(""));
    Restart();
    EXPECT_FALSE(WaitForBanner("Your progress was damaged!"));
}

TEST_F(UnwritableSave, OneThatCannotBeReadAtALoginLeavesTheGameUsable) {
    StartServer();
    OpenHome(7);
    WaitForBackend();
    InventoryService::Instance().SetCoins(777);
    WaitForBackend();
    const int userId = UserId();
    // Forbids the database of the logged-in user, not the one at SavePath().
    std::optional<ForbiddenFile> fault(
        DatabaseHelperService::GetDatabasePath(DatabaseHelperService::GetUserDatabaseName(userId)));
    server->Order({StandIn::Fault::TokenRevoked});
    InventoryService::Instance().SendInventoryToBackend();
    EXPECT_TRUE(WaitForBanner("Your progress can't be loaded!", 60));  // after a second login
    ASSERT_TRUE(WaitForLevel() || WaitForHome());
    InventoryService::Instance().SetCoins(5);  // the player's data can be used
    EXPECT_EQ(UserId(), 0);

    fault.reset();
    EXPECT_TRUE(engine->StepUntil([&] { return UserId() == userId; }, 60));
    EXPECT_TRUE(WaitForBanner("Your progress is back!"));
    // The 777 coins from before the fault count, not the 5 set while the user was 0.
    EXPECT_EQ(InventoryService::Instance().Coins(), 777);
}

TEST_F(UnwritableSave, OneThatCannotBeReadEitherStopsTheStart) {
    OpenHome(7);
    const std::string folder = Files::PersistentFolder(), path = SavePath();
    engine.reset();
    // Opening a folder as a file fails for every user, root included.
    ASSERT_TRUE(Files::Move(path, path + ".kept") && Files::Write(path + "/file", ""));

    // Restart() would fail here, because Launch() asserts that a scene opens. The engine points to
    // this local game and so must be reset before the test returns.
    StudioGame game;
    engine = std::make_unique<TestEngine>(TestEngine::Options{.game = &game, .persistentFolder = folder});
    engine->StepSeconds(20);
    EXPECT_EQ(BannerTitle(), "Your progress can't be loaded!");
    EXPECT_FALSE(SceneManager::Instance().ActiveScene);
    EXPECT_EQ(ReadLog("SetupBackendService").size(), 1u);  // that of the first start
    engine.reset();
    EXPECT_TRUE(Files::IsFolder(path));
}

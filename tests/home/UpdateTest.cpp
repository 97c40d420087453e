#include "analytics/SentEvents.h"
#include "app/platform/Settings.h"
#include "app/scene/SceneManager.h"
#include "backend/channel/TessarBackendService.h"
#include "data/stores/GeneralDao.h"
#include "engine/platform/Device.h"
#include "game/WholeGame.h"
#include "home/prompts/ForcedUpdateUtils.h"
#include "home/prompts/UpdateDialogs.h"
#include "home/prompts/UpdateFlowTasks.h"
#include "protocol/core/pingResponseMessage.pb.h"
#include "server/InProcessServer.h"

using StandIn::Fault;
using StandIn::Messages::PingResponseMessage;

class UpdatePrompts : public WholeGame {
protected:
    void BeforeFirstFrame() override {
        Settings::Override("store_page", "https://store.example/game");
        Device::SetStandIns({.openAddress = [this](const std::string& address) {
            opened.push_back(address);
            return true;
        }});
    }
    std::vector<std::string> opened;
};

TEST_F(UpdatePrompts, AForcedUpdateLeavesOnlyTheWayToTheStore) {
    OpenHome(3);
    ForcedUpdateUtils::UpdateForcedUpdateVersion("99.0.0");
    std::make_shared<ForcedUpdateFlowTask>()->Register();  // at a start, the reply may come before the task's turn
    engine->StepSeconds(1);
    EXPECT_EQ(SentEvents("ForcedUpdatePopup").size(), 1u);
    Restart();
    ASSERT_TRUE(WaitForDialog<ForcedUpdateDialog>());

    Tap("UpdateButton");
    TapBackdrop();
    engine->PressBack();
    engine->StepSeconds(1);
    EXPECT_EQ(opened, std::vector<std::string>{"https://store.example/game"});
    EXPECT_TRUE(Shown<ForcedUpdateDialog>());
}

TEST_F(UpdatePrompts, AForcedUpdateThatIsWithdrawnLetsThePlayerGoOn) {
    StartServer();
    OpenHome(3);
    for (const bool isAtStart : {false, true}) {
        SCOPED_TRACE(isAtStart);
        server->Order(Fault::Edit<PingResponseMessage>([](auto& reply) { reply.set_forcedupdateversion("99.0.0"); }));
        isAtStart ? Restart() : TessarBackendService::Instance().Ping();
        ASSERT_TRUE(WaitForDialog<ForcedUpdateDialog>());
        engine->StepSeconds(1);
        EXPECT_EQ(SceneManager::Instance().ActiveScene->IsInitialized(), !isAtStart);

        engine->Pause(true);
        engine->Pause(false);  // back from the store, without the update
        engine->StepSeconds(3);
        EXPECT_FALSE(TopDialog());
        EXPECT_TRUE(SceneManager::Instance().ActiveScene->IsInitialized());
        Tap("LeaderboardButton");
    }
    // The answer arrives while the home scene is still behind the loading screen.
    GeneralDao::Instance().SetForcedUpdateVersion("99.0.0");
    Restart();
    engine->StepSeconds(3);
    EXPECT_FALSE(TopDialog());
    EXPECT_TRUE(SceneManager::Instance().ActiveScene->IsInitialized());
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(UpdatePrompts, MoreLevelsAreOfferedAtHomeAndCanBeDeclined) {
    OpenHome(1001);
    EXPECT_FALSE(Shown<UpdateAvailableDialog>());
    GeneralDao::Instance().SetAvailableMaxLevel(1050);
    Restart();
    ASSERT_TRUE(WaitForDialog<UpdateAvailableDialog>());

    Tap("UpdateButton");
    engine->StepSeconds(1);
    EXPECT_EQ(opened.size(), 1u);
    EXPECT_TRUE(Shown<UpdateAvailableDialog>());
    TapBackdrop();
    engine->StepSeconds(1);
    EXPECT_FALSE(Shown<UpdateAvailableDialog>());
    if (!TopDialog()) ExpectFreeLocks();
}

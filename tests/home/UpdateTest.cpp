#include "app/platform/Settings.h"
#include "data/stores/GeneralDao.h"
#include "engine/platform/Device.h"
#include "game/WholeGame.h"
#include "home/prompts/UpdateDialogs.h"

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
    GeneralDao::Instance().SetForcedUpdateVersion("99.0.0");
    Restart();
    ASSERT_TRUE(WaitForDialog<ForcedUpdateDialog>());

    Tap("UpdateButton");
    TapBackdrop();
    engine->PressBack();
    engine->StepSeconds(1);
    EXPECT_EQ(opened, std::vector<std::string>{"https://store.example/game"});
    EXPECT_TRUE(Shown<ForcedUpdateDialog>());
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

#include "game/WholeGame.h"

#include <gtest/gtest-spi.h>

#include "app/camera/CameraService.h"
#include "app/dialog/DialogBase.h"
#include "data/inventory/LifeService.h"

TEST_F(WholeGame, LivesComeBackWhileTheGameIsClosed) {
    OpenHome(7);
    while (LifeService::Instance().TryUseLife()) {
    }
    PassTime(60);
    Restart();
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 0);
    Restart(24 * 3600);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), LifeService::MaxLifeAmount);
}

TEST_F(WholeGame, DialogsKeepTheirSizeInATallLevelThatOpensFirst) {
    OpenLevel(39);
    engine->PressBack();
    ASSERT_TRUE(TopDialog());
    EXPECT_GT(TopDialog()->Object()->Scale().x, 1.1f);
    EXPECT_FLOAT_EQ(TopDialog()->Object()->Scale().x, CameraService::Instance().GetCameraScale(true));
}

TEST_F(WholeGame, TappingACoveredButtonByNameFails) {
    OpenHome();
    engine->PressBack();
    testing::TestPartResultArray failures;
    {
        const testing::ScopedFakeTestPartResultReporter catcher(&failures);
        Tap("PlayButton/Button");
    }
    ASSERT_EQ(failures.size(), 1);
    EXPECT_NE(std::string(failures.GetTestPartResult(0).message()).find("is covered by"), std::string::npos);
}

/*
 * Plays a level, closes the game at two awkward moments and checks what the home screen shows
 * after each. The first restart comes during the win animations, so coins, star, level and the
 * music setting must have been stored before these end. The second comes inside a level.
 */
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "engine/text/Text.h"
#include "game/WholeGame.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/LifePanel.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"

class ReopenedGame : public WholeGame {};

TEST_F(ReopenedGame, GoesOnWhereItWasLeft) {
    OpenAsNewPlayer();
    ASSERT_TRUE(IsInLevel());
    WinByPlaying();
    engine->StepSeconds(0.1f);
    AudioService::Instance().SetMusicEnabled(false);
    const int coins = InventoryService::Instance().Coins();
    // A new player has 2000 coins, so the reward is already booked 0.1 seconds after the win.
    EXPECT_GT(coins, 2000);

    Restart();  // closed during the win animations
    ASSERT_TRUE(IsAtHome());
    const TopPanel& top = *MainSceneUI::Instance().Panels->TopPanel;
    EXPECT_EQ(top.CoinPanel->CoinAmountText->GetText(), std::to_string(coins));
    EXPECT_EQ(top.StarPanel->StarAmountText->GetText(), "1");
    // The won level has cost no life.
    EXPECT_EQ(top.LifePanel->LifeAmountText->GetText(), "5");
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 2);
    EXPECT_FALSE(AudioService::Instance().MusicEnabled());
    EXPECT_TRUE(AudioService::Instance().SfxEnabled());

    MainScenePlayButtonService::Instance().TryPlayCurrentLevel();
    ASSERT_TRUE(WaitForLevel());
    Restart();  // closed in the middle of a level: its life is gone
    ASSERT_TRUE(IsAtHome());
    EXPECT_EQ(MainSceneUI::Instance().Panels->TopPanel->LifePanel->LifeAmountText->GetText(), "4");
    ExpectNoErrors();
}

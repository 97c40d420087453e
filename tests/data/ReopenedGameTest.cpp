#include <stdlib.h>

#include <filesystem>

#include "device/AudioService.h"
#include "engine/platform/Files.h"
#include "engine/text/Text.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/LifePanel.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"
#include "level/PlayedLevel.h"

namespace {

/// The whole game, closed and opened again on the same files.
class ReopenedGame : public PlayedLevel {
protected:
    using SceneEnum = SceneManager::SceneEnum;

    ReopenedGame() { EXPECT_TRUE(mkdtemp(_folder.data())); }
    ~ReopenedGame() override {
        engine.reset();
        Files::Delete(_folder);
    }
    void Reopen(SceneEnum expected) {
        engine.reset();
        engine = std::make_unique<TestEngine>(TestEngine::Options{.game = &game, .persistentFolder = _folder});
        ASSERT_TRUE(WaitFor(expected));
        engine->StepSeconds(3);
    }

private:
    std::string _folder = (std::filesystem::temp_directory_path() / "reopened-game-XXXXXX").string();
};

}  // namespace

TEST_F(ReopenedGame, GoesOnWhereItWasLeft) {
    Reopen(SceneEnum::GamePlayScene);  // a new player's first level
    Win();
    engine->StepSeconds(0.1f);
    AudioService::Instance().SetMusicEnabled(false);
    const int coins = InventoryService::Instance().Coins();
    EXPECT_GT(coins, 2000);

    Reopen(SceneEnum::MainScene);  // closed in the middle of the show
    const TopPanel& top = *MainSceneUI::Instance().Panels->TopPanel;
    EXPECT_EQ(top.CoinPanel->CoinAmountText->GetText(), std::to_string(coins));
    EXPECT_EQ(top.StarPanel->StarAmountText->GetText(), "1");
    EXPECT_EQ(top.LifePanel->LifeAmountText->GetText(), "5");
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 2);
    EXPECT_FALSE(AudioService::Instance().MusicEnabled());
    EXPECT_TRUE(AudioService::Instance().SfxEnabled());

    MainScenePlayButtonService::Instance().TryPlayCurrentLevel();
    ASSERT_TRUE(WaitFor(SceneEnum::GamePlayScene));
    Reopen(SceneEnum::MainScene);  // closed in the middle of a level: its life is gone
    EXPECT_EQ(MainSceneUI::Instance().Panels->TopPanel->LifePanel->LifeAmountText->GetText(), "4");
    EXPECT_EQ(ReadLog("Error |"), std::vector<std::string>());
}

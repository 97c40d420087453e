#include "app/AppHost.h"
#include "backend/channel/TessarBackendService.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "game/GamePlayScene.h"
#include "game/GameServices.h"
#include "game/MainScene.h"
#include "game/SaveNotice.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/teams/EmojiUtils.h"
#include "level/strategies/LevelStrategyService.h"

namespace {

/// Connects the application frame to the rest of the game. Like a component, it registers itself when it is linked in.
class StudioHost final : public AppHost {
    void LoadStartUpData() override { EmojiUtils::LoadEmojiLib(); }
    bool SetUpServices() override {
        SaveNotice& notice = SaveNotice::Create();
        if (GameServices::SetUp()) return true;
        notice.ShowUnreadable();
        return false;
    }

    bool TrySelectFirstLevel(int firstLevel) override {
        const bool isNewPlayer = firstLevel == 0 && InventoryService::Instance().CurrentLevel() == 1;
        const int level = isNewPlayer ? 1 : firstLevel;
        return level > 0 && LevelDataService::Instance().SetSelectedLevel(level, LevelType::Main);
    }

    std::shared_ptr<IScene> CreateMainScene() override { return std::make_shared<MainScene>(); }
    std::shared_ptr<IScene> CreateGamePlayScene() override { return std::make_shared<GamePlayScene>(); }

    bool IsEpisodePageShown() const override {
        const MainSceneUI* const ui = MainSceneUI::Find();
        return ui && ui->Pages && ui->Pages->IsEpisodePageActive();
    }

    void PingBackend() override { TessarBackendService::Instance().Ping(); }

    const LevelData* SelectedLevel() const override { return LevelDataService::Instance().SelectedLevelData().get(); }
    void ClearSelectedLevel() override { LevelDataService::Instance().ClearSelectedLevel(); }
    bool IsLargeLevelSelected() const override { return LevelDataService::Instance().LargeLevel; }
    bool IsLargeLevel(const LevelData& levelData) const override { return LevelDataService::IsLargeLevel(levelData); }

    LevelFile LevelFileOf(int levelNo, int levelType) const override {
        const auto strategy = LevelStrategyService::Instance().GetStrategy(levelType);
        return {strategy->GetLevelName(levelNo), strategy->GetLevelFolder()};
    }
    std::string FindLevelFault(const LevelData& levelData) const override {
        return LevelDataRules::FindFault(levelData);
    }
    void CompleteLevel(LevelData& levelData) const override { LevelDataRules::Complete(levelData); }
};

StudioHost host;

}  // namespace

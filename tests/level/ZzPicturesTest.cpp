#include "level/PlayedLevel.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/dialogs/EgoDialog.h"
#include "level/dialogs/FreeLivesDialogs.h"
#include "level/dialogs/LevelQuitDialog.h"
#include "level/dialogs/LevelQuitWarning.h"
#include "level/dialogs/LevelQuitWarningSpeechBubble.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/LevelWonDialog.h"
#include "level/dialogs/NoPossibleMovesDialog.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/LevelStrategyService.h"
#include "data/EgoService.h"
#include "board/LevelScoreService.h"

class Pictures : public PlayedLevel, public testing::WithParamInterface<std::pair<int, int>> {};
INSTANTIATE_TEST_SUITE_P(All, Pictures, testing::Values(std::pair{540, 960}, std::pair{540, 1170}, std::pair{768, 1024}, std::pair{360, 800}));

TEST_P(Pictures, Dialogs) {
    const auto Wait = [&](float seconds) { for (; seconds > 0; seconds -= 0.1f) engine->StepUneven(0.1f); engine->Step(1); };
    Open(8, {GetParam().first, GetParam().second, true});
    InventoryService::Instance().SetCoins(2450);
    const auto shoot = [&](const std::string& name, float wait) {
        Wait(wait);
        engine->Screenshot("/tmp/le/" + std::to_string(GetParam().first) + "x" + std::to_string(GetParam().second) + "-" + name + ".png");
        DialogService::Instance().CloseAllDialogs(false);
        Wait(0.2f);
    };
    auto& dialogs = DialogService::Instance();
    const auto open = [&](auto* d, auto... a) { if (!d) return; d->Initialize(a...); d->Show(true, false); };
    shoot("level", 0);
    for (const char* d : {"", "Hard", "SuperHard"}) {
        LevelRetryDialog::Open(std::string("UI/LevelRetry") + d + "Dialog"), shoot(std::string("retry") + d, 0.5f);
        open(dialogs.CreateDialog<LevelQuitDialog>(std::string("UI/LevelQuit") + d + "Dialog")), shoot(std::string("quit") + d, 0.5f);
    }
    auto* q = dialogs.CreateDialog<LevelQuitDialog>("UI/LevelQuitDialog");
    q->Initialize();
    q->LevelQuitWarning->Object()->SetActive(true), q->DefaultInfoContainer->SetActive(false);
    q->LevelQuitWarning->ShowEventWarnings({.marathon = true, .trophyTournament = true, .lightningDuel = true});
    q->Show(true, false);
    shoot("quitwarning", 0.5f);
    open(dialogs.CreateDialog<OutOfLivesDialog>("UI/OutOfLivesDialog"), OutOfLivesDialog::ShownFromType::LevelRetry, std::function<bool()>()), shoot("lives", 0.5f);
    open(dialogs.CreateDialog<NoPossibleMovesDialog>("UI/NoPossibleMovesDialog")), shoot("nomoves", 0.5f);
    open(dialogs.CreateDialog<FreeLivesAskLivesDialog>("UI/Pages/SocialPage/FreeLivesAskLivesDialog")), shoot("free", 0.5f);
    for (int t : {10, 11, 12, 20, 21, 22}) BuyBoosterDialog::Open(t, {}), shoot("buy" + std::to_string(t), 0.5f);
    const auto ego = [&](const char* path, const char* name, bool warning = false) {
        auto* e = dialogs.CreateDialog<EgoDialog>(path);
        e->Initialize([](bool) {});
        if (warning) {
            e->LevelQuitWarning->ShowEventWarnings({.duckRace = true, .marathon = true, .lightningDuel = true});
            e->EgoContentContainer->SetActive(false), e->LevelQuitWarning->Object()->SetActive(true);
            e->LevelQuitWarning->Object()->SetLocalPosition(Vec2());
        }
        e->Show(true, false);
        shoot(name, 1.3f);
    };
    ego("UI/EgoDialog", "ego-free");
    InventoryService::Instance().SetCurrentLevel(31);
    InventoryService::Instance().SetCoins(99999);
    ego("UI/EgoDialog", "ego0");
    ego("UI/EgoDialog", "ego-warning", true);
    for (int i = 1; i < 5; ++i) { EgoService::Instance().TryBuyEgo(); Wait(2); ego(i == 3 ? "UI/EgoHardDialog" : i == 4 ? "UI/EgoSuperHardDialog" : "UI/EgoDialog", ("ego" + std::to_string(i)).c_str()); }
    LevelScoreService::Instance().CoinReward = 57;
    open(dialogs.CreateDialog<LevelWonDialog>("UI/LevelWonDialog")), shoot("won", 4);
    for (const std::string& line : ReadLog("rror")) std::cout << line << "\n";
}

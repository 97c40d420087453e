#include "board/BoosterService.h"
#include "home/OpenHome.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/BottomPanelButton.h"
#include "level/PlayedLevel.h"
#include "app/flow/StarAndCoinCollectFlowTask.h"
#include "board/Grid.h"
class ZzLead : public PlayedLevel {};
TEST_F(ZzLead, Boosters) {
    Open(12, Screen{540, 960, true});
    engine->Screenshot("/tmp/b/lv0.png");
    const Grid& grid = *Level::Instance().Grid;
    for (int type : {10, 11, 12}) {
        BoosterService::Instance().SelectBooster(type);
        engine->StepSeconds(0.7f);
        engine->Screenshot("/tmp/b/sel" + std::to_string(type) + ".png");
        engine->Tap(grid.Container->LocalToWorld(grid.Item(3, 4)->FixedPosition.XY()));
        for (int i = 0; i < 24; ++i) {
            engine->Step(5);
            char n[64]; std::snprintf(n, 64, "/tmp/b/bo%d_%02d.png", type, i);
            engine->Screenshot(n);
        }
        engine->StepSeconds(3);
    }
}
class ZzHome : public OpenHome { public: ZzHome() : OpenHome({.graphics = true, .width = 540, .height = 960}) {} };
TEST_F(ZzHome, Pages) {
    for (int page : {-2, -1, 1, 2, 0}) {
        MainSceneUI::Instance().ChangePage(page, true);
        engine.Step(10);
        engine.Screenshot("/tmp/b/turn" + std::to_string(page) + ".png");
        engine.StepSeconds(1);
        engine.Screenshot("/tmp/b/page" + std::to_string(page) + ".png");
    }
    InventoryService::Instance().AddItemAmount(2, 50, false, false);
    InventoryService::Instance().AddItemAmount(60, 1, false, false);
    std::make_shared<StarAndCoinCollectFlowTask>(50)->Register();
    for (int i = 0; i < 24; ++i) {
        engine.Step(6);
        char n[64]; std::snprintf(n, 64, "/tmp/b/win_%02d.png", i);
        engine.Screenshot(n);
    }
}

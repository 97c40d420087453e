#pragma once

#include "app/scene/SceneManager.h"
#include "data/inventory/InventoryService.h"
#include "engine/test/TestEngine.h"
#include "game/StudioGame.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/panels/Panels.h"

/// The whole game, at rest in the home scene.
class OpenHome : public testing::Test {
protected:
    explicit OpenHome(TestEngine::Options options = {})
        : engine([&] {
              options.game = &game;
              return options;
          }()) {
        EXPECT_TRUE(
            engine.StepUntil([&] { return SceneManager::Find() && IsOpen(SceneManager::SceneEnum::MainScene); }));
        engine.StepSeconds(1);
    }
    static bool IsOpen(SceneManager::SceneEnum scene) {
        return SceneManager::Instance().ActiveSceneEnum == scene && !SceneManager::Instance().SceneChangeInProgress();
    }
    void ReopenHome() {
        SceneManager::Instance().OpenMainScene();
        ASSERT_TRUE(engine.StepUntil([&] { return IsOpen(SceneManager::SceneEnum::MainScene); }));
    }
    void Tap(const Component& button) {
        engine.Tap(button.Object()->Position().XY());
        engine.Step();
    }
    static ::Panels& Panels() { return *MainSceneUI::Instance().Panels; }
    static ::Pages& Pages() { return *MainSceneUI::Instance().Pages; }

    StudioGame game{-1};
    TestEngine engine;
};

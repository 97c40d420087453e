/*
 * Tests the loading screen while one scene replaces another: it must hold back input, go away even
 * after a failed refresh, stay opaque until the main scene is active, and fill the camera's view.
 * The tests find the screen below the application scope's object, and step the engine themselves
 * to look at it in the middle of a change.
 */
#include <SDL2/SDL.h>

#include "app/ReadLog.h"
#include "app/camera/CameraService.h"
#include "app/scene/LoadingScreen.h"
#include "app/scene/SceneManager.h"
#include "board/goals/LevelMoveService.h"
#include "board/loading/LevelDataService.h"
#include "engine/platform/Window.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "game/WholeGame.h"

TEST_F(WholeGame, TheLoadingScreenKeepsTouchesAndTheBackKeyFromTheLevel) {
    OpenHome(7);
    LevelDataService::Instance().SetSelectedLevel(7, LevelType::Main);
    SceneManager::Instance().OpenGameplaySceneWithSplashScreen();
    engine->StepSeconds(1);
    // If the change were already over, the move and the back key below would rightly reach the
    // level.
    ASSERT_TRUE(SceneManager::Instance().SceneChangeInProgress());
    ASSERT_TRUE(PlayMove());
    engine->PressBack();
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(LevelMoveService::Instance().MovesDone, 0);
    EXPECT_FALSE(TopDialog());

    // The counterpart to the check above: the same kind of move does count once the level is open.
    ASSERT_TRUE(PlayMove());
    engine->Step();
    EXPECT_EQ(LevelMoveService::Instance().MovesDone, 1);
}

TEST_F(WholeGame, TheLoadingScreenGoesAwayWhenTheProgressRefreshThrows) {
    OpenLevel(7);
    SceneManager::Instance().OpenMainSceneAfterProgressRefresh([]() -> Routine {
        // Waiting a frame first makes the exception come out of a resumed routine and not out of
        // its first run.
        co_await NextFrame();
        throw std::runtime_error("no luck");
    });
    EXPECT_TRUE(WaitForHome());
    EXPECT_EQ(ReadLog("no luck").size(), 1u);
}

TEST_F(WholeGame, TheLoadingScreenStaysWhenTheServerReplacesTheProgressMeanwhile) {
    OpenHome(7);
    LevelDataService::Instance().SetSelectedLevel(7, LevelType::Main);
    SceneManager::Instance().OpenGameplaySceneWithSplashScreen();
    engine->StepSeconds(1);
    // Comes one second into the change to the level, so two changes overlap.
    SceneManager::Instance().OpenMainSceneAfterProgressRefresh({});
    const auto screens = ScopeManager::ApplicationScope()->ScopeObject()->GetComponentsBelow<LoadingScreen>();
    // Looks before every step, so a single frame with a faded screen fails. The list is fetched
    // once, which relies on the same screen serving both changes.
    while (SceneManager::Instance().ActiveSceneEnum != SceneManager::SceneEnum::MainScene) {
        EXPECT_EQ(screens.at(0)->BackgroundRenderer->Alpha(), 1);
        engine->Step();
    }
    EXPECT_EQ(screens.at(0)->LoadingText->GetText(), LoadingScreen::FullSyncText);
    EXPECT_TRUE(WaitForHome());
}

static void ExpectCoveredScreen() {
    const CameraService& camera = CameraService::Instance();
    const auto screens = ScopeManager::ApplicationScope()->ScopeObject()->GetComponentsBelow<LoadingScreen>();
    const Rect picture = screens.at(0)->BackgroundRenderer->Bounds();
    // The picture may overhang the view but not fall short of it; 0.01 allows for rounding.
    EXPECT_GE(picture.Width(), camera.ScreenWidth - 0.01f);
    EXPECT_LE(picture.min.y, camera.GetBottomPosition(false) + 0.01f);
    EXPECT_GE(picture.max.y, camera.GetTopPosition(false) - 0.01f);
}

TEST_F(WholeGame, TheLoadingScreenCoversALevelThatZoomedTheCameraOut) {
    OpenLevel(7);
    CameraService& camera = CameraService::Instance();
    camera.SetCameraSize(14);
    SceneManager::Instance().OpenMainSceneAfterProgressRefresh({});
    // No step comes before this check, so the screen must fit the new camera size as soon as the
    // change is requested.
    ExpectCoveredScreen();
}

TEST_F(WholeGame, TheNextSceneFillsAPhoneThatWasUnfolded) {
    OpenLevel(7);
    ASSERT_TRUE(Window::Open("Test", screen.width, screen.height, true));
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1800, 2160);
    SceneManager::Instance().OpenMainSceneAfterProgressRefresh({});
    while (SceneManager::Instance().SceneChangeInProgress()) {
        ExpectCoveredScreen();
        engine->Step();
    }
    // 1800 / 2160 is about 0.83, which is expected to count as 3:4.
    EXPECT_EQ(CameraService::Instance().Ratio, AspectRatio::Ratio3x4);
    Window::Close();
}

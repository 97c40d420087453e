#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Textures.h"
#include "game/WholeGame.h"
#include "home/MainSceneUI.h"
#include "home/pages/MainScenePage.h"
#include "home/pages/Pages.h"

TEST_F(WholeGame, AHomePageLoadsItsPicturesOnlyWhenItIsShown) {
    OpenHome(45);
    const SceneObject& movies = *MainSceneUI::Instance().Pages->GetPage(Pages::MoviesPageIndex)->Object();
    const auto countLoaded = [&] {
        LastFrameCounts();  // draws the frame
        return std::ranges::count_if(movies.GetComponentsBelow<SpriteRenderer>(), [](const SpriteRenderer* picture) {
            const Sprite* const sprite = picture->GetSprite().Get();
            return sprite && Textures::PageOf(*sprite) && Textures::PageOf(*sprite)->IsLoaded();
        });
    };
    const auto besideTheScreen = countLoaded();
    Tap("MoviesButton");
    engine->StepSeconds(1);
    EXPECT_GT(countLoaded(), besideTheScreen);
}

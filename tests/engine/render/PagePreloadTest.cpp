#include "engine/render/PagePreload.h"

#include <thread>

#include "engine/platform/Files.h"
#include "engine/render/Stage.h"
#include "engine/render/Textures.h"

namespace {
void WaitUntilRead(Stage& stage, const PagePreload& preload) {
    for (int i = 0; i < 5000 && !preload.IsReady(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        stage.engine->Step();
    }
}
bool IsLoaded(const char* sprite) { return Textures::PageOf(*Load<Sprite>(sprite))->IsLoaded(); }
}  // namespace

TEST(PagePreload, TheFirstDrawNoLongerReadsTheFile) {
    Stage stage;
    SceneObject* const object = stage.Add("Quarters", {}, {4, 4})->Object();
    object->SetActive(false);
    PagePreload preload;
    preload.Add(*object);
    WaitUntilRead(stage, preload);

    ASSERT_TRUE(std::filesystem::remove(Files::PackagedFolder() + "/Sprites/a.page"));
    object->SetActive(true);
    stage.Shoot();
    EXPECT_EQ(stage.At({-1, 1}), "red");
}

TEST(PagePreload, AnObjectAppearsWholeOnceItsPagesAreRead) {
    Stage stage;
    stage.Add("Square", {5, 5});
    stage.Shoot();
    SceneObject* const root = stage.Add("Quarters", {}, {4, 4})->Object();
    stage.Add("Square", {-5, 5})->Object()->SetParent(root);
    root->AddComponent<PagePreloader>();
    stage.engine->Step();
    EXPECT_EQ(LastFrameCounts().renderers, 1) << "only the square outside it";

    stage.engine->Step(6);
    stage.Shoot();
    EXPECT_EQ(stage.At({-1, 1}), "red");
    EXPECT_EQ(stage.At({-5, 5}), "white");
}

TEST(PagePreload, ReleasedPagesMakeRoomForTheNextPreloadAtOnce) {
    Stage stage;
    SceneObject* const first = stage.Add("Quarters", {})->Object();
    first->AddComponent<PagePreloader>();
    stage.engine->Step(8);
    Destroy(first);
    stage.engine->Step(8);
    ASSERT_TRUE(IsLoaded("Sprites/Quarters"));

    stage.Add("Square", {})->Object()->AddComponent<PagePreloader>();
    stage.engine->Step(2);
    EXPECT_FALSE(IsLoaded("Sprites/Quarters"));
}

TEST(PagePreload, KeepsItsPagesWhenUnseenOnesAreForgotten) {
    Stage stage;
    SpriteRenderer* const held = stage.Add("Quarters", {});
    SpriteRenderer* const other = stage.Add("Square", {});
    stage.Shoot();
    PagePreload preload;
    preload.Add(*held->Object());
    held->SetEnabled(false);
    other->SetEnabled(false);

    ForgetUnseenPictures();
    for (int i = 0; i < 40; ++i) stage.Shoot();
    EXPECT_TRUE(IsLoaded("Sprites/Quarters"));
    EXPECT_FALSE(IsLoaded("Sprites/Square"));
}

TEST(PagePreload, InTheBackgroundASpriteComesLateAndItsPageLeavesAfterIt) {
    Stage stage;
    LoadPagesInBackground(true);
    SceneObject* const object = stage.Add("Quarters", {}, {4, 4})->Object();
    stage.engine->Step();
    EXPECT_FALSE(IsLoaded("Sprites/Quarters"));

    for (int i = 0; i < 5000 && !IsLoaded("Sprites/Quarters"); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        stage.engine->Step();
    }
    LoadPagesInBackground(false);
    stage.Shoot();
    EXPECT_EQ(stage.At({-1, 1}), "red");

    object->SetActive(false);
    stage.engine->Step(70);
    EXPECT_FALSE(IsLoaded("Sprites/Quarters"));
}

TEST(PagePreload, ReleasesOnlyPagesThatItLoadedAndThatNothingElseDraws) {
    Stage stage;
    SceneObject* const square = stage.Add("Square", {5, 5})->Object();
    stage.Shoot();
    SceneObject* const root = stage.Add("Quarters", {})->Object();
    square->SetParent(root);
    root->AddComponent<PagePreloader>();
    stage.engine->Step(8);
    SceneObject* const outsider = stage.Add("Framed", {-5, 5})->Object();  // on the page of the quarters

    Destroy(root);
    stage.engine->StepSeconds(2);
    EXPECT_TRUE(IsLoaded("Sprites/Quarters"));
    Destroy(outsider);
    stage.engine->StepSeconds(2);
    EXPECT_FALSE(IsLoaded("Sprites/Quarters"));
    EXPECT_TRUE(IsLoaded("Sprites/Square"));
}

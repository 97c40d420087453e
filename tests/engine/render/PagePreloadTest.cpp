/*
 * Checks when the texture pages behind sprites are read, how long they stay and what makes them
 * leave. PagePreload reads pages ahead for objects that are not drawn yet, while a PagePreloader
 * component holds back its own object until its pages are there. The tests step frames, some of
 * them a minute long, and then ask whether a page is loaded, how many renderers were drawn or
 * which colour appears. Reading takes real time, so tests that depend on its end wait in WaitFor.
 */
#include "engine/render/PagePreload.h"

#include <thread>

#include "engine/platform/Files.h"
#include "engine/render/Stage.h"
#include "engine/render/Textures.h"

namespace {
/// Pages are read in real time.
void WaitFor(Stage& stage, const std::function<bool()>& condition) {
    // Gives up after 5000 rounds without reporting it, so callers check the outcome themselves.
    for (int i = 0; i < 5000 && !condition(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        stage.engine->Step();
    }
}
// Loading a sprite must not read its page, or the checks for an unloaded page could not hold.
bool IsLoaded(const std::string& sprite) { return Textures::PageOf(*Load<Sprite>(sprite))->IsLoaded(); }
std::string TileName(int tile) { return "Sprites/Tile" + std::to_string(tile); }
// Uses a tile's page for a few frames and then leaves it unused; the step after Destroy lets the
// removal take effect.
void OpenAndClose(Stage& stage, int tile) {
    SceneObject* const object = stage.Add("Tile" + std::to_string(tile), {})->Object();
    object->AddComponent<PagePreloader>();
    stage.engine->Step(4);
    Destroy(object);
    stage.engine->Step();
}
}  // namespace

TEST(PagePreload, TheFirstDrawNoLongerReadsTheFile) {
    Stage stage;
    SceneObject* const object = stage.Add("Quarters", {}, {4, 4})->Object();
    // Deactivated before the first frame, so that no drawing can load the page in place of the
    // preload.
    object->SetActive(false);
    PagePreload preload;
    preload.Add(*object);
    WaitFor(stage, [&] { return preload.IsReady(); });

    // With the file gone, the red below can come only from what the preload has already read.
    ASSERT_TRUE(std::filesystem::remove(Files::PackagedFolder() + "/Sprites/A.page"));
    object->SetActive(true);
    stage.Shoot();
    EXPECT_EQ(stage.At({-1, 1}), "red");
}

TEST(PagePreload, AnObjectAppearsWholeOnceItsPagesAreRead) {
    Stage stage;
    stage.Add("Square", {5, 5});
    // Loads the page of "Square" beforehand, so the child added below is held back for its
    // parent's page and not for its own.
    stage.Shoot();
    SceneObject* const root = stage.Add("Quarters", {}, {4, 4})->Object();
    stage.Add("Square", {-5, 5})->Object()->SetParent(root);
    root->AddComponent<PagePreloader>();
    stage.engine->Step();
    EXPECT_EQ(LastFrameCounts().renderers, 1) << "only the square outside it";

    stage.engine->Step();
    stage.Shoot();  // after two frames at the latest
    EXPECT_EQ(stage.At({-1, 1}), "red");
    EXPECT_EQ(stage.At({-5, 5}), "white");
}

TEST(PagePreload, ShowsAnObjectAtOnceForAMinuteAfterItsLastUse) {
    Stage stage;
    const auto open = [&] {
        SceneObject* const root = stage.Add("Quarters", {})->Object();
        root->AddComponent<PagePreloader>();
        stage.engine->Step();
        return root;
    };
    // After 1 and 50 seconds the page is still loaded and the reopened object is drawn in its
    // first frame, giving 1 renderer. After 61 the page has left, and the object has to wait,
    // giving 0.
    for (const float pause : {1.f, 50.f, 61.f}) {
        SceneObject* const root = open();
        stage.engine->Step(5);
        Destroy(root);
        stage.engine->Step();
        stage.engine->StepUneven(pause);
        stage.engine->Step();
        EXPECT_EQ(IsLoaded("Sprites/Quarters"), pause < 60);
        SceneObject* const again = open();
        EXPECT_EQ(LastFrameCounts().renderers, pause < 60 ? 1 : 0);
        Destroy(again);
        stage.engine->Step();
    }
}

TEST(PagePreload, UnusedPagesLeaveInTheOrderOfTheirUseWhenThereAreTooMany) {
    Stage stage;
    constexpr int MoreThanFit = 9;
    // Tile 0 is used first and so is the one to leave, while the eight after it stay.
    for (int tile = 0; tile < MoreThanFit; ++tile) OpenAndClose(stage, tile);
    stage.engine->Step(2);
    for (int tile = 0; tile < MoreThanFit; ++tile) EXPECT_EQ(IsLoaded(TileName(tile)), tile > 0) << tile;
}

TEST(PagePreload, UnusedPagesMakeRoomForThoseThatAreShown) {
    Stage stage;
    OpenAndClose(stage, 0);
    EXPECT_TRUE(IsLoaded(TileName(0)));
    stage.Add("Quarters", {}, {4, 4});
    // These tiles stay on show, unlike tile 0, which was closed and has to give way.
    for (int tile = 1; tile < Stage::Tiles; ++tile) stage.Add("Tile" + std::to_string(tile), {5, 5});
    stage.engine->Step(2);
    EXPECT_FALSE(IsLoaded(TileName(0)));
    stage.Shoot();
    EXPECT_EQ(stage.At({-1, 1}), "red");  // its texture is lower than those of the tiles
    EXPECT_EQ(stage.At({5, 5}), "white");
}

/// One after the other, while nothing else is being read.
TEST(PagePreload, GentlyReadsAndSendsPagesThatNothingDraws) {
    Stage stage;
    SceneObject* const beside = CreateObject("Beside");
    for (int tile = 0; tile < 3; ++tile)
        stage.Add("Tile" + std::to_string(tile), {float(20 * tile), 0})->Object()->SetParent(beside);
    beside->SetActive(false);
    PagePreload preload(PagePreload::Pace::Gentle);
    // The area from x = 10 to 100 takes in the tiles at 20 and 40 but not the one at 0.
    preload.AddInside(*beside, {{10, -5}, {100, 5}});
    const auto isLoaded = [](int tile) { return IsLoaded("Sprites/Tile" + std::to_string(tile)); };
    WaitFor(stage, [&] { return isLoaded(1) && isLoaded(2); });
    EXPECT_TRUE(isLoaded(1) && isLoaded(2));
    EXPECT_FALSE(isLoaded(0));  // lies elsewhere
}

TEST(PagePreload, KeepsItsPagesWhenUnseenOnesAreForgotten) {
    Stage stage;
    SpriteRenderer* const held = stage.Add("Quarters", {});
    SpriteRenderer* const other = stage.Add("Square", {});
    stage.Shoot();
    PagePreload preload;
    preload.Add(*held->Object());
    // From here on neither sprite is drawn, so the preload is what tells their pages apart.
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
    // One frame has asked for the page, but the frame does not wait for the file.
    EXPECT_FALSE(IsLoaded("Sprites/Quarters"));

    WaitFor(stage, [] { return IsLoaded("Sprites/Quarters"); });
    LoadPagesInBackground(false);
    stage.Shoot();
    EXPECT_EQ(stage.At({-1, 1}), "red");

    object->SetActive(false);
    stage.engine->Step(2);
    // A single frame of 61 seconds passes the minute for which an unused page is kept.
    stage.engine->StepUneven(61);
    stage.engine->Step();
    EXPECT_FALSE(IsLoaded("Sprites/Quarters"));
}

TEST(PagePreload, ReleasesOnlyPagesThatItLoadedAndThatNothingElseDraws) {
    Stage stage;
    // Drawn before the preloader exists, so its page was loaded without it. That is why the page
    // is still there at the end, although the square is destroyed together with root.
    SceneObject* const square = stage.Add("Square", {5, 5})->Object();
    stage.Shoot();
    SceneObject* const root = stage.Add("Quarters", {})->Object();
    square->SetParent(root);
    root->AddComponent<PagePreloader>();
    stage.engine->Step(8);
    SceneObject* const outsider = stage.Add("Framed", {-5, 5})->Object();  // on the page of the quarters

    Destroy(root);
    stage.engine->Step(2);
    stage.engine->StepUneven(61);
    stage.engine->Step();
    // More than a minute has passed since root went, but the outsider still draws from this page.
    EXPECT_TRUE(IsLoaded("Sprites/Quarters"));
    Destroy(outsider);
    stage.engine->Step(2);
    stage.engine->StepUneven(61);
    stage.engine->Step();
    EXPECT_FALSE(IsLoaded("Sprites/Quarters"));
    EXPECT_TRUE(IsLoaded("Sprites/Square"));
}

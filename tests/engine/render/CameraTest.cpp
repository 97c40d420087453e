/*
 * Checks the geometry between window, picture and world, and the freezing of a frame. Fitted and
 * Screen are tested with plain numbers, while the camera and freeze tests draw through a Stage and
 * compare the colour found at a point of the last shot.
 */
#include "engine/render/Picture.h"
#include "engine/render/Stage.h"

// The picture keeps its aspect ratio in any window, with bars at the sides or above and below.
TEST(Picture, FitsIntoAnyWindow) {
    struct Case {
        int windowWidth, windowHeight;
        float scale;
        int x, y, width, height;
    };
    const Case cases[] = {
        {1000, 2000, 1, 0, 0, 1000, 2000}, {1000, 1000, 0.5f, 250, 0, 500, 1000}, {500, 2000, 0.5f, 0, 500, 500, 1000}};
    for (const Case& expected : cases) {
        // The scale is the smaller of the two ratios: a 1000 x 1000 window gives 0.5, so the
        // picture is 500 wide and the other 500 are split into bars of 250.
        const Fitted fitted(1000, 2000, expected.windowWidth, expected.windowHeight);
        EXPECT_EQ(std::tuple(fitted.scale, fitted.x, fitted.y, fitted.width, fitted.height),
                  std::tuple(expected.scale, expected.x, expected.y, expected.width, expected.height))
            << expected.windowWidth << " x " << expected.windowHeight;
    }
}

TEST(Screen, HasAShapeThatLayoutsAreMadeFor) {
    struct Case {
        int windowWidth, windowHeight, width, height;
    };
    // The width is held to three quarters of the height, as 1080 * 0.75 = 810, and the height to
    // about 2.57 times the width, as 816 gives 2098. Shapes in between pass unchanged.
    const Case cases[] = {{1080, 1920, 1080, 1920},
                          {1920, 1080, 810, 1080},
                          {1536, 2048, 1536, 2048},
                          {904, 2316, 904, 2316},
                          {816, 2260, 816, 2098}};
    for (const Case& window : cases) {
        Screen::FitTo(window.windowWidth, window.windowHeight);
        EXPECT_EQ(std::pair(Screen::Width(), Screen::Height()), std::pair(window.width, window.height))
            << window.windowWidth << " x " << window.windowHeight;
    }
}

TEST(Camera, SeesWhatLiesAroundIt) {
    Stage stage;
    Camera* const camera = Camera::Main();
    camera->Object()->SetLocalPosition(Vec2(100, 50));
    // Size 4 is half the visible height, so the view reaches 4 units up and down from the camera.
    camera->SetOrthographicSize(4);
    stage.Add("Square", {101, 51}, {1, 1}, Color(0, 1, 0));
    stage.Shoot();
    EXPECT_EQ(stage.At({2, 2}), "green");  // the picture's own units are half as large now
    EXPECT_EQ(camera->VisibleArea(), (Rect{{96, 46}, {104, 54}}));
    // The point lies 5 units from the corner (96, 46) on both axes; 100 pixels for 5 units make 20
    // per unit.
    EXPECT_EQ(camera->WorldToScreen({101, 51}), Vec2(100, 100));
    EXPECT_EQ(camera->ScreenToWorld({100, 100}), Vec2(101, 51));
}

// Scenes are torn down behind a frozen picture.
TEST(FrameFreeze, KeepsTheNextPicture) {
    Stage stage;
    SpriteRenderer* const sprite = stage.Add("Square", {}, {2, 2}, Color(1, 0, 0));
    stage.Add("Quarters", {3, 0}, {2, 2});  // outlives the scene, as the loading screen does
    stage.Shoot();
    sprite->SetColor(Color(0, 1, 0));
    FreezeFrame(true);
    stage.Shoot();
    EXPECT_EQ(stage.At({}), "green") << "drawn before it is kept";
    Destroy(sprite->Object());
    stage.Shoot();
    stage.Shoot();
    EXPECT_EQ(stage.At({}), "green");
    FreezeFrame(false);
    stage.Shoot();
    // The destroyed square's place is empty now, and the other sprite, spanning x from 2 to 4,
    // shows its red and green quarters.
    EXPECT_EQ(stage.At({}), "black");
    EXPECT_EQ(stage.At({2.5f, 0.5f}), "red");
    EXPECT_EQ(stage.At({3.5f, 0.5f}), "green");
}

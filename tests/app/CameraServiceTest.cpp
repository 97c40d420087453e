/*
 * Checks how the camera's size follows from the shape of the screen and the size of the level, and
 * how objects and positions follow from the camera. Each case builds its own engine, scope and
 * scene before it first asks for the CameraService. The second test covers the safe area and the
 * bounds.
 */
#include "app/camera/CameraService.h"

#include "app/scene/SceneManager.h"
#include "app/ui/widgets/ScreenShapeLayout.h"
#include "board/loading/LevelDataService.h"
#include "engine/test/TestEngine.h"
#include "protocol/level/LevelData.pb.h"

TEST(CameraService, FitsTheBoardToEveryScreen) {
    using enum AspectRatio;
    // Zero columns stand for no selected level. The size is half the visible height in units, and
    // dialogScale is the scale asked for with true.
    struct Case {
        int pixelsX, pixelsY, columns, rows;
        AspectRatio ratio;
        float size, scale, dialogScale;
    };
    // Without a larger level the view is 9.5 units wide on the narrow screens: 9.5 * 1920 / 1080 /
    // 2 = 8.444, and 9.5 * 2000 / 720 / 2 = 13.194. On 9:16 the scale is the size relative to
    // 8.444, so 9 x 11 gives 9.75 / 8.444 = 1.155. On 3:4 the scale stays 1.1 for both levels, and
    // dialogs aren't scaled.
    const Case cases[] = {
        {1080, 1920, 0, 0, Ratio9x16, 8.444f, 1, 1},  // no level
        {1080, 1920, 9, 9, Ratio9x16, 8.444f, 1, 1},
        {1080, 1920, 9, 11, Ratio9x16, 9.75f, 1.155f, 1.155f},
        {1080, 1920, 10, 14, Ratio9x16, 10.25f, 1.214f, 1.214f},
        {800, 1280, 9, 9, Ratio9x16, 8.444f, 1, 1},  // as high as 9:16, and wider
        {800, 1280, 9, 11, Ratio9x16, 9.75f, 1.155f, 1.155f},
        {800, 1280, 10, 14, Ratio9x16, 10.25f, 1.214f, 1.214f},
        {1536, 2048, 9, 9, Ratio3x4, 9.85f, 1.1f, 1},
        {1536, 2048, 10, 14, Ratio3x4, 12.35f, 1.1f, 1},
        {1080, 2400, 9, 11, Ratio9x21, 10.556f, 1, 1},
        {720, 2000, 9, 11, RatioHigh, 13.194f, 1, 1},
        {1000, 1000, 9, 9, RatioLow, 4.75f, 1, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.pixelsX << " x " << c.pixelsY << ", level " << c.columns << " x "
                                        << c.rows);
        TestEngine engine({.width = c.pixelsX, .height = c.pixelsY});
        ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
        auto* const eye = CreateObject("Camera")->AddComponent<Camera>();
        auto* const scenes = CreateObject("Scenes")->AddComponent<SceneManager>();
        // The scene manager is only needed to name the active scene, so it is registered by hand
        // and kept disabled.
        scenes->SetEnabled(false);
        ScopeManager::ApplicationScope()->RegisterService(scenes);
        scenes->ActiveSceneEnum = SceneManager::SceneEnum::GamePlayScene;
        if (c.columns > 0) {
            auto level = std::make_shared<Data::Level::LevelData>();
            level->set_width(c.columns);
            level->set_height(c.rows);
            LevelDataService::Instance().SetSelectedLevelData(level);
        }

        CameraService& camera = CameraService::Instance();
        int changes = 0;
        const auto counting = camera.OnCameraSizeChanged.Subscribe([&] { ++changes; });
        camera.CalculateCameraSize();
        // The second call finds the same size and must not notify the subscribers again, hence one
        // change.
        camera.CalculateCameraSize();
        EXPECT_EQ(changes, 1);
        EXPECT_EQ(camera.Ratio, c.ratio);
        EXPECT_NEAR(eye->OrthographicSize(), c.size, 0.001f);
        EXPECT_NEAR(camera.ScreenHeight, 2 * c.size, 0.001f);
        EXPECT_NEAR(camera.GetCameraScale(), c.scale, 0.001f);
        EXPECT_NEAR(camera.GetCameraScale(true), c.dialogScale, 0.001f);

        SceneObject* const besideTheBoard = CreateObject("BesideTheBoard");
        // The object stays inactive until its position and ScalesWithCamera are set, so the layout
        // starts out with both.
        besideTheBoard->SetActive(false);
        besideTheBoard->SetLocalPosition(Vec2(2, 6));
        besideTheBoard->AddComponent<ScreenShapeLayout>()->ScalesWithCamera = true;
        besideTheBoard->SetActive(true);
        // The comparison relies on the order of AspectRatio, where 3:4 comes before 9:16. For 9 x
        // 11 on 1080 x 1920 the object moves from 6 to 6 * 1.155 = 6.93.
        const float growth = c.ratio < Ratio9x16 ? 1 : c.scale;  // tablets have room for it as it is
        EXPECT_NEAR(besideTheBoard->LocalPosition().y, 6 * growth, 0.01f);
        EXPECT_NEAR(besideTheBoard->LocalScale().x, growth, 0.001f);
    }
}

TEST(CameraService, ReportsTheSafeAreaOffsets) {
    TestEngine engine;
    ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
    // The two points are corners, so 96 pixels are cut off at the bottom and 1920 - 1824 = 96 at
    // the top. That is one unit each, which turns 10 into 9.
    Screen::SetSafeArea({{0, 96}, {1080, 1824}});
    CameraService& camera = CameraService::Instance();
    camera.SetCameraSize(10);  // 96 pixels a unit
    EXPECT_FLOAT_EQ(camera.GetTopPosition(true), 9);
    EXPECT_FLOAT_EQ(camera.GetTopPosition(false), 10);
    EXPECT_FLOAT_EQ(camera.GetBottomPosition(true), -9);
    // The bounds are those of the full screen: -10 is inside although the safe area ends at -9.
    // Half the width is 1080 / 96 / 2 = 5.625, which lies between the two x values.
    EXPECT_TRUE(camera.IsInBounds({5.6f, -10}));
    EXPECT_FALSE(camera.IsInBounds({5.7f, 0}));
    // The safe area is set through a static call, so it is put back for the tests that follow.
    Screen::SetSafeArea({});
}

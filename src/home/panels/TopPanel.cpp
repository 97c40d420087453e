/*
 * Places the bar at the top of the home scene for the device and its screen, and sets up the life,
 * coin, star and settings items in it. The bar is moved and scaled before its items are
 * initialized, because the star and settings items store their world position then.
 */
#include "home/panels/TopPanel.h"

#include "app/camera/CameraService.h"
#include "app/platform/Constants.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/LifePanel.h"
#include "home/panels/SettingsPanel.h"
#include "home/panels/StarPanel.h"

REGISTER_COMPONENT(TopPanel);

static constexpr float Ratio9x16Offset = 0.3f, Ratio3x4Offset = 0.55f;
static constexpr float AndroidOffset = 0.37f, AndroidSafeOffset = 0.185f;
static constexpr float Ratio3x4Scale = 1.276f;
static constexpr float Height = 2.5f;

void TopPanel::Describe(Description<TopPanel>& d) { FIELDS(LifePanel, CoinPanel, StarPanel, SettingsPanel); }

void TopPanel::Initialize() {
    Object()->SetLocalPosition(Vec3(0, GetTopPosition(), 0));
    // This multiplies the scale that the bar already has, so Initialize may run only once for each
    // bar: a second run would enlarge it by 1.276 again.
    if (CameraService::Instance().Ratio == AspectRatio::Ratio3x4)
        Object()->SetLocalScale(Object()->LocalScale() * Ratio3x4Scale);
    LifePanel->Initialize();
    CoinPanel->Initialize();
    StarPanel->Initialize();
    SettingsPanel->Initialize();
}

float TopPanel::GetTopPosition() const {
    const CameraService& camera = CameraService::Instance();
    const float top = camera.GetTopPosition(true);
    // Android is handled first and ignores the aspect ratio. With the camera's top at 10, the bar
    // lies at 9.815 if there is a safe area and at 9.63 if not.
    if (Constants::IsAndroid) return top - (camera.IsTopSafeAreaExist() ? AndroidSafeOffset : AndroidOffset);
    switch (camera.Ratio) {
        case AspectRatio::Ratio3x4: return top - Ratio3x4Offset;
        case AspectRatio::Ratio9x16: return top - Ratio9x16Offset;
        default: return top;
    }
}

Vec2 TopPanel::GetBoundingBox() const { return {CameraService::Instance().ScreenWidth, Height}; }

void TopPanel::ChangeTopPanelSorting(bool bringForward, int sortingOrder) {
    LifePanel->ChangeSortingLayer(bringForward, sortingOrder);
    CoinPanel->ChangeSortingLayer(bringForward, sortingOrder);
    StarPanel->ChangeSortingLayer(bringForward, sortingOrder);
    SettingsPanel->ChangeSortingLayer(bringForward, sortingOrder);
}

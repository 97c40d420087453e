#include "app/camera/CameraService.h"

#include "app/AppHost.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "engine/util/Format.h"
#include "protocol/level/LevelData.pb.h"

static float Aspect() { return float(Screen::Width()) / float(Screen::Height()); }
/// The camera size at which a board's width fits exactly. The layouts for 9:16 need the height that it gives there, so
/// a wider screen of that class shows more at its sides instead of less above and below.
static float BaseSize(AspectRatio ratio) {
    const float aspect = ratio == AspectRatio::Ratio9x16 ? std::min(Aspect(), 9.0f / 16) : Aspect();
    return CameraService::ColumnSizeToShow / (2 * aspect);
}
static bool IsWide(AspectRatio ratio) { return ratio == AspectRatio::RatioLow || ratio == AspectRatio::Ratio3x4; }
static bool IsLongLevel(const Data::Level::LevelData* levelData) { return levelData && levelData->height() > 10; }

CameraService::CameraService() : Camera(::Camera::Main()) {}

void CameraService::CalculateCameraSize() { SetCameraSize(CalculateOrthographicWithLevelData()); }

float CameraService::CalculateOrthographicWithLevelData(const Data::Level::LevelData* levelData) {
    CalculateRatio();
    if (!levelData) levelData = AppHost::Instance().SelectedLevel();
    const bool isLarge = levelData && AppHost::Instance().IsLargeLevel(*levelData);
    return isLarge ? CalculateOrthographicSizeForLargeLevel(levelData) : CalculateOrthographicSize(levelData);
}

void CameraService::CalculateRatio() {
    const float ratio = Aspect();
    Ratio = ratio < 9.0f / 21 - AspectRatioTolerance      ? AspectRatio::RatioHigh
            : ratio < 9.0f / 16 - AspectRatioTolerance    ? AspectRatio::Ratio9x21
            : ratio < 0.75f - AspectRatioToleranceFor9x16 ? AspectRatio::Ratio9x16
            : ratio < 0.75f + AspectRatioTolerance        ? AspectRatio::Ratio3x4
                                                          : AspectRatio::RatioLow;
}

float CameraService::CalculateOrthographicSize(const Data::Level::LevelData* levelData) const {
    const float size = BaseSize(Ratio);
    if (IsLongLevel(levelData) && Ratio == AspectRatio::Ratio9x16) return std::max(size, LimitRowSizeToShow / 2);
    if (Ratio == AspectRatio::Ratio3x4) return std::max(size, LimitRowSizeToShow3x4AspectRatio / 2);
    return size;
}

float CameraService::CalculateOrthographicSizeForLargeLevel(const Data::Level::LevelData* levelData) const {
    const float size = BaseSize(Ratio);
    if (!levelData) return size;
    const float panels = IsWide(Ratio) ? 10.7f : 6.5f;
    return std::max(
        {size, (panels + float(levelData->height())) * 0.5f, (float(levelData->width()) + 0.5f) / (2 * Aspect())});
}

void CameraService::SetCameraSize(float orthographicSize) {
    const float oldWidth = ScreenWidth, oldHeight = ScreenHeight;
    if (!Camera) Camera = ::Camera::Main();
    if (Camera) Camera->SetOrthographicSize(orthographicSize);
    ScreenHeight = 2 * orthographicSize;
    ScreenWidth = ScreenHeight * Aspect();
    PixelPerUnit = float(Screen::Height()) / ScreenHeight;
    BottomSafeOffset = Screen::SafeArea().min.y / PixelPerUnit;
    TopSafeOffset = (float(Screen::Height()) - Screen::SafeArea().max.y) / PixelPerUnit;
    LogManager::LogInfo(LogTag::Device,
                        Format("Safe area offsets -> Top: {0} - Bottom: {1}", TopSafeOffset, BottomSafeOffset));
    if (ScreenWidth != oldWidth || ScreenHeight != oldHeight) OnCameraSizeChanged.Raise();
}

float CameraService::GetCameraScale(bool useForDialog) const {
    const AppHost& host = AppHost::Instance();
    if (host.IsLargeLevelSelected()) {
        if (IsWide(Ratio)) return useForDialog ? 1 : 1.1f;
        return ScreenHeight / 2 / BaseSize(Ratio);
    }
    const SceneManager* const scenes = SceneManager::Find();
    if (!scenes || scenes->ActiveSceneEnum != SceneManager::SceneEnum::GamePlayScene) return 1;
    if (Ratio == AspectRatio::Ratio9x16 && IsLongLevel(host.SelectedLevel()))
        return LimitRowSizeToShow / 2 / BaseSize(Ratio);
    return Ratio == AspectRatio::Ratio3x4 && !useForDialog ? 1.1f : 1;
}

bool CameraService::IsInBounds(Vec2 position) const {
    return std::abs(position.x) <= ScreenWidth / 2 && std::abs(position.y) <= ScreenHeight / 2;
}

Vec2 CameraService::KeepInWidth(Vec2 position, float reach) const {
    const float farthest = std::max(0.0f, ScreenWidth / 2 - reach);
    return {std::clamp(position.x, -farthest, farthest), position.y};
}

void CameraService::Move(float x, float y) {
    if (Camera) Camera->Object()->SetPosition(Vec3(x, y, CameraDepth));
}

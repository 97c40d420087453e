#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/render/Camera.h"

namespace Data::Level {
class LevelData;
}

/// How slim the screen is; interface code chooses layouts by it.
NAMED_ENUM(AspectRatio, RatioLow, Ratio3x4, Ratio9x16, Ratio9x21, RatioHigh);

/// Sizes the one camera so that a board fits the screen, and tells everybody how many world units are visible.
class CameraService final : public ApplicationScoped<CameraService> {
public:
    static constexpr float ColumnSizeToShow = 9.5f;
    static constexpr float LimitRowSizeToShow = 19.5f;
    static constexpr float LimitRowSizeToShow3x4AspectRatio = 19.7f;
    static constexpr float CameraDepth = -10;
    static constexpr float AspectRatioTolerance = 0.055f;
    static constexpr float AspectRatioToleranceFor9x16 = 0.1f;

    CameraService();

    Ref<::Camera> Camera;
    // World units, as of the last `SetCameraSize`.
    float ScreenWidth = 0, ScreenHeight = 0;
    float PixelPerUnit = 0;
    float TopSafeOffset = 0, BottomSafeOffset = 0;  // the parts of the screen outside the safe area
    AspectRatio Ratio = AspectRatio::Ratio9x16;
    Event<> OnCameraSizeChanged;

    /// Fits the selected level, or the home scene if no level is selected.
    void CalculateCameraSize();
    void SetCameraSize(float orthographicSize);
    float CalculateOrthographicWithLevelData(const Data::Level::LevelData* levelData = nullptr);
    float CalculateOrthographicSize(const Data::Level::LevelData* levelData) const;
    float CalculateOrthographicSizeForLargeLevel(const Data::Level::LevelData* levelData) const;
    void CalculateRatio();

    /// Returns the scale that keeps the UI or dialogs the same size on screen when the view is widened.
    float GetCameraScale(bool useForDialog = false) const;

    float GetTopPosition(bool safe) const { return ScreenHeight * 0.5f - (safe ? TopSafeOffset : 0); }
    float GetBottomPosition(bool safe) const { return -ScreenHeight * 0.5f + (safe ? BottomSafeOffset : 0); }
    bool IsTopSafeAreaExist() const { return float(Screen::Height()) - Screen::SafeArea().max.y > 0; }
    bool IsBottomSafeAreaExist() const { return Screen::SafeArea().min.y > 0; }
    bool IsInBounds(Vec2 position) const;
    /// Moves the position inwards if something that reaches that far to both sides of it would be cut off.
    Vec2 KeepInWidth(Vec2 position, float reach) const;
    void Move(float x, float y);
};

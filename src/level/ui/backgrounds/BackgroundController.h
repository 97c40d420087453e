#pragma once

#include "engine/animation/Tween.h"
#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"

class ReflexPartyTintController;
class SpriteRenderer;
class StrategyBackgroundController;

/// The picture behind the board. When the level is won, a copy of it (the overlay) opens like an iris over everything.
class BackgroundController final : public Component {
public:
    static void Describe(Description<BackgroundController>& d);

    Ref<SpriteRenderer> Image, Overlay;
    Ref<::StrategyBackgroundController> StrategyBackgroundController;
    /// A wide screen enlarges the picture, which would push its horizon up behind the curtain. This one moves down
    /// instead.
    bool BelowCurtain = false;

    void Initialize(float overlayVerticalScale);
    void OnScreenSizeChanged();
    void SetSprite(Asset<Sprite> sprite);
    void SetColor(Color color);
    /// The picture grows from the middle over board and panels.
    Routine FadeOutRoutine(float duration);
    void DisableOverlay();
    ReflexPartyTintController* EnableReflexPartyTintController();

private:
    void UpdateOverlayShader();
    void InitializeOverlayShader(float verticalScale);
};

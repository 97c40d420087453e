#pragma once

#include "engine/core/SceneObject.h"

class SpriteRenderer;
class Text;
class TouchBlockArea;

/// The picture over everything while a scene opens, "UI/LoadingScreen". It takes all touches while it is visible.
class LoadingScreen final : public Component {
public:
    static constexpr const char* DefaultText = "Loading...";
    static constexpr const char* FullSyncText = "Refreshing Progress...";
    static void Describe(Description<LoadingScreen>& d);

    Ref<Text> LoadingText;
    Ref<SpriteRenderer> BackgroundRenderer;

    void Initialize();
    /// Both routines end when the screen is fully shown or hidden.
    Routine Show(bool fadeIn, std::string text);
    Routine Hide(bool fadeOut);

private:
    static constexpr float LoadingFadeTime = 0.3f;
    static constexpr float Ratio9x16Offset = -0.75f,
                           Ratio9x16TextOffset = 1.29f;  // for shorter screens than the picture's
    void FitToScreen();
    Routine Fade(float from, float to);
    void SetAlpha(float alpha);
    void CreateTouchBlocker();

    float _textY = 0;  // in the template
    Ref<TouchBlockArea> _touchBlocker;
};

#pragma once

#include "app/ui/Sorting.h"
#include "app/ui/touch/TouchBlockArea.h"
#include "engine/animation/Tween.h"

class BoxCollider;
class SpriteRenderer;

/// Darkens the whole screen below a sorting position, and may keep touches from it. From the templates
/// "UI/VignetteEffectWithShader" and "UI/VignetteEffectWithTexture".
class VignetteEffectBase : public Component {
public:
    static void Describe(Description<VignetteEffectBase>& d);
    static constexpr float FadeDuration = 0.3f;

    Ref<::BoxCollider> BoxCollider;
    Ref<::TouchBlockArea> TouchBlockArea;
    Ref<::SpriteRenderer> SpriteRenderer;
    float Opacity = 0;
    Sequence FadeSequence;

    /// Starts transparent. `extended` makes it larger than the screen, for when it moves.
    virtual void Initialize(const Sorting& sorting, float opacity, bool extended) = 0;
    virtual void PlayFade(float targetAlpha, std::function<void()> onComplete, float duration) = 0;
    void OnDestroy() override { FadeSequence.Kill(); }

    void EnableTouchBlock(bool enable) { TouchBlockArea->Enabled = enable; }
    void SetTouchBlockSorting(const Sorting& sorting) { TouchBlockArea->SetSorting(sorting.LayerId, sorting.Order); }
    void PlayFadeIn() { PlayFade(Opacity, {}, FadeDuration); }
    void FadeInInstant() { PlayFade(Opacity, {}, 0); }
    void PlayFadeOut(bool destroy);

protected:
    /// Returns the screen size in local units, and sizes the touch blocker to it.
    Vec2 CoverScreen(const Sorting& sorting, float opacity);
    /// Replaces a running fade.
    void StartFade(const Tween& fade, std::function<void()> onComplete);
};

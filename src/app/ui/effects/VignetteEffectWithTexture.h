#pragma once

#include "app/ui/effects/VignetteEffectBase.h"

/// Darkens the screen with a texture that leaves the middle lighter.
class VignetteEffectWithTexture final : public VignetteEffectBase {
public:
    static void Describe(Description<VignetteEffectWithTexture>& d);
    void Initialize(const Sorting& sorting, float opacity, bool extended) override;
    void PlayFade(float targetAlpha, std::function<void()> onComplete, float duration) override;
};

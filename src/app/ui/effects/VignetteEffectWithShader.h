#pragma once

#include "app/ui/effects/VignetteEffectBase.h"

/// Darkens the screen evenly with its material's colour.
class VignetteEffectWithShader final : public VignetteEffectBase {
public:
    static void Describe(Description<VignetteEffectWithShader>& d);
    void Initialize(const Sorting& sorting, float opacity, bool extended) override;
    void PlayFade(float targetAlpha, std::function<void()> onComplete, float duration) override;
};

#pragma once

#include "app/ui/effects/VignetteEffectBase.h"

/// Dark in its material's colour: covers the screen evenly.
class VignetteEffectWithShader final : public VignetteEffectBase {
public:
    static void Describe(Description<VignetteEffectWithShader>& d);
    void Initialize(const Sorting& sorting, float opacity, bool extended) override;
    void PlayFade(float targetAlpha, std::function<void()> onComplete, float duration) override;
};

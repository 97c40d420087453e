#pragma once

#include "app/ui/effects/VignetteEffectBase.h"

/// Dark by a picture, which leaves the middle lighter.
class VignetteEffectWithTexture final : public VignetteEffectBase {
public:
    static void Describe(Description<VignetteEffectWithTexture>& d);
    void Initialize(const Sorting& sorting, float opacity, bool extended) override;
    void PlayFade(float targetAlpha, std::function<void()> onComplete, float duration) override;
};

#pragma once

#include <cstdint>

#include "engine/core/Describe.h"

NAMED_ENUM(Ease,
    Unset,  // a tween's default: out-quad, or linear inside an eased sequence
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
);

inline constexpr float DefaultOvershoot = 1.70158f;
inline constexpr float DefaultElasticPeriod = 0.3f;

/// `t` from 0 to 1. `amount` is the overshoot of back easings and the period of elastic ones.
float Evaluate(Ease ease, float t, float amount = 0);

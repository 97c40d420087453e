#pragma once

#include "engine/core/Describe.h"

/// The easings of the game's own paths. Tweens have another set (`Ease`), whose back and elastic ones swing differently.
using EasingFunction = float (*)(float progress);

enum class EaseType {
    Linear, QuadraticIn, QuadraticOut, QuadraticInOut, CubicIn, CubicOut, CubicInOut, QuarticIn, QuarticOut, QuarticInOut, QuinticIn, QuinticOut,
    QuinticInOut, SinusoidalIn, SinusoidalOut, SinusoidalInOut, ExponentialIn, ExponentialOut, ExponentialInOut, CircularIn, CircularOut,
    CircularInOut, ElasticIn, ElasticOut, ElasticInOut, BackIn, BackOut, BackInOut, BounceIn, BounceOut, BounceInOut,
};

class EaseFunctions {
public:
    struct Family { EasingFunction In, Out, InOut; };
    static const Family Quadratic, Cubic, Quartic, Quintic, Sinusoidal, Exponential, Circular, Elastic, Back, Bounce;

    static float Linear(float k) { return k; }
    /// From 0 to 1 by way of `control`; 0.5 is linear.
    static float QuadraticBezier(float k, float control) { return k * k + 2 * control * k * (1 - k); }
};

class EaseUtil {
public:
    /// Throws for a number that is no type.
    static EasingFunction GetEaseFunction(EaseType easeType);
};

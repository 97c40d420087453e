#pragma once

#include <functional>

/// Maps progress from 0 to 1 to eased progress.
using EasingFunction = std::function<float(float)>;

/// The easings of the game's own paths. Tweens have a set of their own (`Ease`), whose back and elastic curves swing
/// differently.
class EaseFunctions {
public:
    static float Linear(float k);

    struct Quadratic {
        static float In(float k);
        static float Out(float k);
        static float InOut(float k);
        /// A curve from 0 to 1 by way of `c`; 0.5 is linear.
        static float Bezier(float k, float c);
    };
    struct Cubic {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Quartic {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Quintic {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Sinusoidal {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Exponential {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Circular {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Elastic {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Back {
        static float In(float k), Out(float k), InOut(float k);
    };
    struct Bounce {
        static float In(float k), Out(float k), InOut(float k);
    };
};

enum class EaseType {
    Linear,
    QuadraticIn,
    QuadraticOut,
    QuadraticInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    QuarticIn,
    QuarticOut,
    QuarticInOut,
    QuinticIn,
    QuinticOut,
    QuinticInOut,
    SinusoidalIn,
    SinusoidalOut,
    SinusoidalInOut,
    ExponentialIn,
    ExponentialOut,
    ExponentialInOut,
    CircularIn,
    CircularOut,
    CircularInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
    BackIn,
    BackOut,
    BackInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
};

class EaseUtil {
public:
    /// Throws `std::out_of_range` for an unknown type.
    static EasingFunction GetEaseFunction(EaseType easeType);
};

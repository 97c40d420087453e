#include "app/curves/EaseFunctions.h"

#include <cmath>
#include <stdexcept>

#include "engine/util/Math.h"

using F = EaseFunctions;

/// Most `Out` easings mirror `In`, and most `InOut` easings run one after the other.
template <class Family> static float Mirrored(float k) { return 1 - Family::In(1 - k); }
template <class Family> static float Joined(float k) {
    return k < 0.5f ? Family::In(2 * k) / 2 : (Family::Out(2 * k - 1) + 1) / 2;
}

float F::Linear(float k) { return k; }

float F::Quadratic::In(float k) { return k * k; }
float F::Quadratic::Out(float k) { return Mirrored<Quadratic>(k); }
float F::Quadratic::InOut(float k) { return Joined<Quadratic>(k); }
float F::Quadratic::Bezier(float k, float c) { return k * k + 2 * c * k * (1 - k); }

float F::Cubic::In(float k) { return k * k * k; }
float F::Cubic::Out(float k) { return Mirrored<Cubic>(k); }
float F::Cubic::InOut(float k) { return Joined<Cubic>(k); }

float F::Quartic::In(float k) { return k * k * k * k; }
float F::Quartic::Out(float k) { return Mirrored<Quartic>(k); }
float F::Quartic::InOut(float k) { return Joined<Quartic>(k); }

float F::Quintic::In(float k) { return k * k * k * k * k; }
float F::Quintic::Out(float k) { return Mirrored<Quintic>(k); }
float F::Quintic::InOut(float k) { return Joined<Quintic>(k); }

float F::Sinusoidal::In(float k) { return 1 - std::cos(k * Pi / 2); }
float F::Sinusoidal::Out(float k) { return std::sin(k * Pi / 2); }
float F::Sinusoidal::InOut(float k) { return (1 - std::cos(k * Pi)) / 2; }

float F::Exponential::In(float k) { return k == 0 ? 0 : std::exp2(10 * (k - 1)); }
float F::Exponential::Out(float k) { return k == 1 ? 1 : 1 - std::exp2(-10 * k); }
float F::Exponential::InOut(float k) { return Joined<Exponential>(k); }

float F::Circular::In(float k) { return 1 - std::sqrt(1 - k * k); }
float F::Circular::Out(float k) { return Mirrored<Circular>(k); }
float F::Circular::InOut(float k) { return Joined<Circular>(k); }

static float Swing(float k) {
    constexpr float Period = 0.4f;
    return std::sin((k - Period / 4) * 2 * Pi / Period);
}
float F::Elastic::In(float k) { return k == 0 || k == 1 ? k : -std::exp2(10 * (k - 1)) * Swing(k - 1); }
float F::Elastic::Out(float k) { return k == 0 || k == 1 ? k : std::exp2(-10 * k) * Swing(k) + 1; }
/// Doesn't start exactly at 0 or end exactly at 1.
float F::Elastic::InOut(float k) {
    const float a = 2 * k - 1;
    return a < 0 ? -0.5f * std::exp2(10 * a) * Swing(a) : 0.5f * std::exp2(-10 * a) * Swing(a) + 1;
}

static float Recoil(float k, float overshoot) { return k * k * ((overshoot + 1) * k - overshoot); }
float F::Back::In(float k) { return Recoil(k, 1.70158f); }
float F::Back::Out(float k) { return Mirrored<Back>(k); }
float F::Back::InOut(float k) {
    constexpr float Overshoot = 2.5949095f;
    return k < 0.5f ? Recoil(2 * k, Overshoot) / 2 : 1 - Recoil(2 - 2 * k, Overshoot) / 2;
}

float F::Bounce::In(float k) { return 1 - Out(1 - k); }
float F::Bounce::Out(float k) {
    constexpr float Width = 2.75f;
    struct Leap {
        float end, middle, floor;
    };
    for (const auto& [end, middle, floor] :
         {Leap{1, 0, 0}, Leap{2, 1.5f, 0.75f}, Leap{2.5f, 2.25f, 0.9375f}, Leap{INFINITY, 2.625f, 0.984375f}})
        if (k < end / Width) return 7.5625f * (k - middle / Width) * (k - middle / Width) + floor;
    return 1;
}
float F::Bounce::InOut(float k) { return Joined<Bounce>(k); }

EasingFunction EaseUtil::GetEaseFunction(EaseType easeType) {
    static constexpr float (*functions[])(float) = {
        F::Linear,          F::Quadratic::In,    F::Quadratic::Out,     F::Quadratic::InOut,
        F::Cubic::In,       F::Cubic::Out,       F::Cubic::InOut,       F::Quartic::In,
        F::Quartic::Out,    F::Quartic::InOut,   F::Quintic::In,        F::Quintic::Out,
        F::Quintic::InOut,  F::Sinusoidal::In,   F::Sinusoidal::Out,    F::Sinusoidal::InOut,
        F::Exponential::In, F::Exponential::Out, F::Exponential::InOut, F::Circular::In,
        F::Circular::Out,   F::Circular::InOut,  F::Elastic::In,        F::Elastic::Out,
        F::Elastic::InOut,  F::Back::In,         F::Back::Out,          F::Back::InOut,
        F::Bounce::In,      F::Bounce::Out,      F::Bounce::InOut,
    };
    if (size_t(easeType) >= std::size(functions)) throw std::out_of_range("easeType " + std::to_string(int(easeType)));
    return functions[size_t(easeType)];
}

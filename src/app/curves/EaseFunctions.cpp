#include "app/curves/EaseFunctions.h"

#include <stdexcept>

namespace {

// Each family is told by its way in; the way out is that one turned round.
template <EasingFunction In> float Out(float k) { return 1 - In(1 - k); }
template <EasingFunction In> float InOut(float k) { return k < 0.5f ? In(2 * k) / 2 : (Out<In>(2 * k - 1) + 1) / 2; }
template <EasingFunction In> constexpr EaseFunctions::Family Make() { return {In, Out<In>, InOut<In>}; }

float QuadraticIn(float k) { return k * k; }
float CubicIn(float k) { return k * k * k; }
float QuarticIn(float k) { return k * k * k * k; }
float QuinticIn(float k) { return k * k * k * k * k; }
float SinusoidalIn(float k) { return 1 - std::cos(k * Pi / 2); }
float ExponentialIn(float k) { return k == 0 ? 0 : std::exp2(10 * (k - 1)); }
float CircularIn(float k) { return 1 - std::sqrt(1 - k * k); }

constexpr float Period = 0.4f;
float ElasticIn(float k) {
    if (k == 0 || k == 1) return k;
    return -std::exp2(10 * (k - 1)) * std::sin((k - 1 - Period / 4) * 2 * Pi / Period);
}
/// Starts and ends a little off its place.
float ElasticInOut(float k) {
    const float a = 2 * k - 1, wave = std::sin((a - Period / 4) * 2 * Pi / Period) / 2;
    return a < 0 ? -std::exp2(10 * a) * wave : std::exp2(-10 * a) * wave + 1;
}

template <int Hundredthousandths> float BackIn(float k) {
    constexpr float Overshoot = Hundredthousandths / 100000.f;
    return k * k * ((Overshoot + 1) * k - Overshoot);
}

float BounceOut(float k) {
    constexpr float Width = 2.75f;
    struct Leap { float end, middle, floor; };
    for (const auto& [end, middle, floor] : {Leap{1, 0, 0}, Leap{2, 1.5f, 0.75f}, Leap{2.5f, 2.25f, 0.9375f}})
        if (k < end / Width) return 7.5625f * (k - middle / Width) * (k - middle / Width) + floor;
    return 7.5625f * (k - 2.625f / Width) * (k - 2.625f / Width) + 0.984375f;
}
float BounceIn(float k) { return 1 - BounceOut(1 - k); }

}  // namespace

using F = EaseFunctions;
constexpr F::Family F::Quadratic = Make<QuadraticIn>(), F::Cubic = Make<CubicIn>(), F::Quartic = Make<QuarticIn>(), F::Quintic = Make<QuinticIn>(),
                    F::Sinusoidal = Make<SinusoidalIn>(), F::Exponential = Make<ExponentialIn>(), F::Circular = Make<CircularIn>(),
                    F::Elastic = {ElasticIn, Out<ElasticIn>, ElasticInOut}, F::Back = {BackIn<170158>, Out<BackIn<170158>>, InOut<BackIn<259491>>},
                    F::Bounce = Make<BounceIn>();

EasingFunction EaseUtil::GetEaseFunction(EaseType easeType) {
    static constexpr const F::Family* Families[] = {&F::Quadratic,   &F::Cubic,    &F::Quartic, &F::Quintic, &F::Sinusoidal,
                                                    &F::Exponential, &F::Circular, &F::Elastic, &F::Back,    &F::Bounce};
    const int index = int(easeType) - 1;
    if (index == -1) return F::Linear;
    if (index < 0 || index >= int(std::size(Families)) * 3) throw std::out_of_range("easeType " + std::to_string(int(easeType)));
    const F::Family& family = *Families[index / 3];
    return index % 3 == 0 ? family.In : index % 3 == 1 ? family.Out : family.InOut;
}

/*
 * Turns linear progress into eased progress. A switch picks the curve, and most families define
 * only their slow-starting form, from which Out mirrors the ending form and InOut joins two
 * half-size copies. Both ends are handled before the switch, so an easing yields exactly 0 and 1
 * there, even if it overshoots in between.
 */
#include "engine/animation/Ease.h"

#include <cmath>

namespace {

/// Four parabolas, each lower and shorter than the one before.
float OutBounce(float t) {
    // The steepness is the width squared, so the first arc reaches 1 at t = 1 / 2.75. Each later
    // arc starts at 1 too: the second has 0.5 * 0.5 + 0.75 = 1.
    constexpr float steepness = 7.5625f, width = 2.75f;
    const auto arc = [t](float middle, float floor) {
        return steepness * (t - middle / width) * (t - middle / width) + floor;
    };
    if (t < 1 / width) return arc(0, 0);
    if (t < 2 / width) return arc(1.5f, 0.75f);
    if (t < 2.5f / width) return arc(2.25f, 0.9375f);
    return arc(2.625f, 0.984375f);
}

/// Each family defines its `in` form; the other forms are derived from it.
template <class In> float Out(In in, float t) { return 1 - in(1 - t); }
// Quad at 0.25 gives 0.25 / 2 = 0.125 and at 0.75 gives 1 - 0.125 = 0.875; the halves meet at 0.5.
template <class In> float InOut(In in, float t) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Quart(float t) { return t * t * t * t; }
float Quint(float t) { return t * t * t * t * t; }
float Sine(float t) { return 1 - std::cos(t * Pi / 2); }
// The power alone would give about 0.001 at 0.
float Expo(float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
float Bounce(float t) { return 1 - OutBounce(1 - t); }

}  // namespace

float Evaluate(Ease ease, float t, float amount) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;

    // Dips below 0 before rising: about -0.088 at x = 0.5 with the default. An amount of 0 selects
    // the default, so it can't ask for no overshoot.
    const auto back = [overshoot = amount == 0 ? DefaultOvershoot : amount](float x) {
        return x * x * ((overshoot + 1) * x - overshoot);
    };
    // InOut halves the height. The larger overshoot dips to about -0.2, which leaves the -0.1 of
    // the plain form.
    const auto wideBack = [overshoot = 1.525f * (amount == 0 ? DefaultOvershoot : amount)](float x) {
        return x * x * ((overshoot + 1) * x - overshoot);
    };
    // The shift by a quarter period puts a peak of exactly 1 at x = 1 for any period.
    const auto elastic = [period = amount == 0 ? DefaultElasticPeriod : amount](float x) {
        return x <= 0 ? 0 : -std::exp2(10 * (x - 1)) * std::sin((x - 1 - period / 4) * 2 * Pi / period);
    };
    switch (ease) {
        case Ease::Unset:
        case Ease::Linear: return t;
        case Ease::InSine: return Sine(t);
        case Ease::OutSine: return Out(Sine, t);
        case Ease::InOutSine: return InOut(Sine, t);
        case Ease::InQuad: return Quad(t);
        case Ease::OutQuad: return Out(Quad, t);
        case Ease::InOutQuad: return InOut(Quad, t);
        case Ease::InCubic: return Cubic(t);
        case Ease::OutCubic: return Out(Cubic, t);
        case Ease::InOutCubic: return InOut(Cubic, t);
        case Ease::InQuart: return Quart(t);
        case Ease::OutQuart: return Out(Quart, t);
        case Ease::InOutQuart: return InOut(Quart, t);
        case Ease::InQuint: return Quint(t);
        case Ease::OutQuint: return Out(Quint, t);
        case Ease::InOutQuint: return InOut(Quint, t);
        case Ease::InExpo: return Expo(t);
        case Ease::OutExpo: return Out(Expo, t);
        case Ease::InOutExpo: return InOut(Expo, t);
        case Ease::InBack: return back(t);
        case Ease::OutBack: return Out(back, t);
        case Ease::InOutBack: return InOut(wideBack, t);
        case Ease::InElastic: return elastic(t);
        case Ease::OutElastic: return Out(elastic, t);
        case Ease::InOutElastic: return InOut(elastic, t);
        case Ease::InBounce: return Bounce(t);
        case Ease::OutBounce: return OutBounce(t);
        case Ease::InOutBounce: return InOut(Bounce, t);
    }
    return t;
}

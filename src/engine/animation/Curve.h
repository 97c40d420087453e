#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/util/Math.h"

struct CurveKey {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;  // slopes
};

/// A value over time through keys with tangents. In JSON: [[time, value], ...], smoothed, or
/// [[time, value, inTangent, outTangent], ...] with "Step" for a tangent that holds the value, or
/// {"keys": [...], "wrap": "Loop"}; "wrap" may also be a list of two: before and after the keys.
class Curve {
public:
    enum class Wrap : uint8_t { Clamp, Loop, PingPong };

    Curve() = default;
    explicit Curve(std::vector<CurveKey> keys) { SetKeys(std::move(keys)); }
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);

    float Evaluate(float time) const;
    const std::vector<CurveKey>& Keys() const { return _keys; }
    void SetKeys(std::vector<CurveKey> keys);
    /// Adds a key with smoothed tangents and returns its index.
    int AddKey(float time, float value);
    float LastKeyTime() const { return _keys.empty() ? 0 : _keys.back().time; }
    /// Gives the key the slope of its neighbours; weight 0 is the mean, -1 the left one, 1 the right one.
    void SmoothTangents(int key, float weight = 0);
    Wrap wrapBefore = Wrap::Clamp, wrapAfter = Wrap::Clamp;

private:
    std::vector<CurveKey> _keys;
};

/// Colours and alphas over 0 to 1; white without keys. In JSON: [[time, "#RRGGBBAA"], ...].
class Gradient {
public:
    struct Key {
        float time;
        Color color;
    };

    Gradient() = default;
    explicit Gradient(std::vector<Key> keys);
    Color Evaluate(float time) const;
    const std::vector<Key>& Keys() const { return _keys; }

private:
    std::vector<Key> _keys;
};

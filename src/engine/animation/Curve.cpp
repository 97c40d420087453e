/*
 * Evaluates curves by cubic interpolation between keys and gradients by linear interpolation, and
 * adapts both to the described-field system through tables of untyped functions. Evaluation relies
 * on keys sorted by time, so the paths that take in a whole key list end in a stable sort. Loading
 * builds a complete new value first and assigns it last, so a malformed key leaves the field as it
 * was. Two special tangents matter: an infinite one makes a step, and NaN marks a tangent that
 * loading still has to smooth.
 */
#include "engine/animation/Curve.h"

#include <limits>

#include "engine/core/LoadContext.h"

// ---- curves ----

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    // Two keys at the same time would divide by zero, so they get flat tangents. From (0, 0) to
    // (2, 1) the slope is 0.5 at both keys, which makes the cubic a straight line.
    const float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

void Curve::SetKeys(std::vector<CurveKey> keys) {
    _keys = std::move(keys);
    // Stable, because two keys at one time form a jump and their given order says which value
    // comes first. With [1, 0] and [1, 5] the curve approaches 0 and is 5 from time 1 on.
    std::stable_sort(_keys.begin(), _keys.end(), [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
}

int Curve::AddKey(float time, float value) {
    const auto after =
        std::upper_bound(_keys.begin(), _keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    // A key at an existing time goes behind the ones already there. The neighbours keep their
    // tangents; only the new key is smoothed.
    const int place = int(_keys.insert(after, {time, value}) - _keys.begin());
    SmoothTangents(place);
    return place;
}

// An end key has one neighbour and takes that slope whatever the weight; a lone key becomes flat.
// Between slopes 1 and 3, weight 0 gives 2 and weight 1 gives 3. An index out of range is ignored.
void Curve::SmoothTangents(int key, float weight) {
    if (key < 0 || size_t(key) >= _keys.size()) return;
    const auto slope = [this](size_t from, size_t to) {
        const float time = _keys[to].time - _keys[from].time;
        return time > 0 ? (_keys[to].value - _keys[from].value) / time : 0;
    };
    const size_t i = size_t(key);
    const bool first = i == 0, last = i + 1 == _keys.size();
    const float left = first ? 0 : slope(i - 1, i), right = last ? 0 : slope(i, i + 1);
    const float mean = first ? right : last ? left : Lerp(left, right, (weight + 1) / 2);
    _keys[i].inTangent = _keys[i].outTangent = mean;
}

/// Maps a time outside the keys' range into that range.
static float Wrapped(float time, float first, float last, Curve::Wrap wrap) {
    const float length = last - first;
    if (wrap == Curve::Wrap::Clamp || length <= 0) return std::clamp(time, first, last);
    // Rounding down makes passes negative before the first key, so the rest still counts forwards.
    // With keys from 1 to 3, time 0.5 is pass -1 with rest 1.5: Loop gives 2.5, and PingPong,
    // which runs odd passes backwards, gives 1.5.
    const float passes = std::floor((time - first) / length);
    // The clamp catches rounding errors that would put the rest slightly outside one pass.
    const float rest = std::clamp(time - first - passes * length, 0.f, length);
    const bool back = wrap == Curve::Wrap::PingPong && std::fmod(passes, 2.f) != 0;
    return back ? last - rest : first + rest;
}

float Curve::Evaluate(float time) const {
    if (_keys.empty()) return 0;
    const float first = _keys.front().time, last = _keys.back().time;
    if (time < first)
        time = Wrapped(time, first, last, wrapBefore);
    else if (time > last)
        time = Wrapped(time, first, last, wrapAfter);

    // Finds the first key strictly after the time. At a key's own time the segment that starts
    // there is used, and at the last key there is no next one.
    const auto next =
        std::upper_bound(_keys.begin(), _keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    if (next == _keys.begin()) return _keys.front().value;
    if (next == _keys.end()) return _keys.back().value;
    const CurveKey &from = next[-1], &to = *next;
    // The length is above 0 even when keys share a time, since the key found lies after the time
    // and the one before it does not.
    const float length = to.time - from.time, t = (time - from.time) / length;
    // Tangents are slopes per unit of time, while the cubic below runs over t from 0 to 1, so they
    // are scaled by the segment's length.
    const float out = from.outTangent * length, in = to.inTangent * length;
    if (!std::isfinite(out) || !std::isfinite(in)) return from.value;  // a step
    const float rest = 1 - t;
    // The cubic Hermite form, which meets both values and both slopes. From 0 to 1 with flat
    // tangents, t = 0.25 gives 0.0625 * 2.5 = 0.15625.
    return rest * rest * ((1 + 2 * t) * from.value + t * out) + t * t * ((3 - 2 * t) * to.value - rest * in);
}

// ---- gradients ----

Gradient::Gradient(std::vector<Key> keys) : _keys(std::move(keys)) {
    std::stable_sort(_keys.begin(), _keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

Color Gradient::Evaluate(float time) const {
    if (_keys.empty()) return {};
    // Written as a negation so that a NaN time also ends here.
    if (!(time > _keys.front().time)) return _keys.front().color;
    for (size_t i = 1; i < _keys.size(); ++i) {
        const Key &from = _keys[i - 1], &to = _keys[i];
        // Earlier rounds have ruled out times before from.time, so the divisor is positive. With
        // keys at 0, 0.5 and 1, time 0.75 takes the second pair at share 0.5.
        if (time < to.time) return Lerp(from.color, to.color, (time - from.time) / (to.time - from.time));
    }
    return _keys.back().color;
}

// ---- as described fields ----

namespace {

// Must stay in the order of the enum, because SaveWrap uses the enum value as an index.
constexpr std::pair<std::string_view, Curve::Wrap> WrapNames[] = {
    {"Clamp", Curve::Wrap::Clamp}, {"Loop", Curve::Wrap::Loop}, {"PingPong", Curve::Wrap::PingPong}};

void LoadWrap(Curve::Wrap& wrap, const Json& json, LoadContext& context) {
    for (const auto& [name, value] : WrapNames)
        if (json.Text() == name) {
            wrap = value;
            return;
        }
    // An unknown name is reported but doesn't stop the loading; the wrap keeps its value.
    context.Report("wrap is not Clamp, Loop or PingPong");
}
Json SaveWrap(Curve::Wrap wrap) { return Json(WrapNames[size_t(wrap)].first); }

// The tangent "Step" holds the value until the next key.
bool LoadTangent(const Json& json, float& tangent) {
    if (json.Text() == "Step")
        tangent = std::numeric_limits<float>::infinity();
    else
        tangent = float(json.Number());
    return json.IsNumber() || json.Text() == "Step";
}
// JSON has no infinity, so a tangent that isn't finite is written as the word that LoadTangent
// reads.
Json SaveTangent(float tangent) { return std::isfinite(tangent) ? Json(double(tangent)) : Json("Step"); }

void LoadCurve(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    const Json& list = json.IsObject() ? json["keys"] : json;
    if (!list.IsList()) return context.Report("not a curve like [[time, value], ...]");
    constexpr float smooth = std::numeric_limits<float>::quiet_NaN();
    std::vector<CurveKey> keys;
    for (const Json& item : list.Items()) {
        CurveKey key{float(item[0].Number()), float(item[1].Number()), smooth, smooth};
        // The size is checked before the tangents are read. A key with two entries keeps NaN in
        // both tangents, one with four replaces both.
        const bool good = item[0].IsNumber() && item[1].IsNumber() &&
                          (item.Size() == 2 || (item.Size() == 4 && LoadTangent(item[2], key.inTangent) &&
                                                LoadTangent(item[3], key.outTangent)));
        if (!good)
            return context.Report("not a key like [time, value] or [time, value, inTangent, outTangent]: " +
                                  item.Dump());
        keys.push_back(key);
    }
    Curve curve(std::move(keys));
    // Smoothing has to wait until the keys are sorted, as it needs the neighbours. Testing
    // inTangent is enough, since both are missing or both are given. For [[0, 0], [1, 2], [2, 2]]
    // the slopes become 2, 1 and 0.
    for (size_t i = 0; i < curve.Keys().size(); ++i)
        if (std::isnan(curve.Keys()[i].inTangent)) curve.SmoothTangents(int(i));
    if (const Json* wrap = json.Find("wrap")) {
        // A single name counts for both sides.
        LoadWrap(curve.wrapBefore, wrap->IsList() ? (*wrap)[0] : *wrap, context);
        LoadWrap(curve.wrapAfter, wrap->IsList() ? (*wrap)[1] : *wrap, context);
    }
    *static_cast<Curve*>(value) = std::move(curve);
}
void SaveCurve(const void* value, Json& json, const ValueOps&) {
    const Curve& curve = *static_cast<const Curve*>(value);
    Json keys = Json::List();
    // Smoothed tangents are written out as numbers, so they are not computed again after a reload.
    for (const CurveKey& key : curve.Keys()) {
        Json item;
        item.Add(double(key.time));
        item.Add(double(key.value));
        item.Add(SaveTangent(key.inTangent));
        item.Add(SaveTangent(key.outTangent));
        keys.Add(std::move(item));
    }
    // Clamp is the default on both sides, so the short form without "wrap" loses nothing.
    if (curve.wrapBefore == Curve::Wrap::Clamp && curve.wrapAfter == Curve::Wrap::Clamp) {
        json = std::move(keys);
        return;
    }
    json = Json::Object();
    json.Set("keys", std::move(keys));
    Json wrap;
    wrap.Add(SaveWrap(curve.wrapBefore));
    wrap.Add(SaveWrap(curve.wrapAfter));
    json.Set("wrap", std::move(wrap));
}

void LoadGradient(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    std::vector<Gradient::Key> keys;
    for (const Json& key : json.Items()) {
        Color color;
        if (key.Size() != 2 || !key[0].IsNumber() || !ParseColor(key[1].Text(), color))
            return context.Report("not a key like [0.5, \"#FF8040C0\"]: " + key.Dump());
        keys.push_back({float(key[0].Number()), color});
    }
    if (!json.IsList()) return context.Report("not a gradient like [[0, \"#FFFFFF\"], [1, \"#FFFFFF00\"]]");
    *static_cast<Gradient*>(value) = Gradient(std::move(keys));
}
void SaveGradient(const void* value, Json& json, const ValueOps&) {
    json = Json::List();
    for (const Gradient::Key& key : static_cast<const Gradient*>(value)->Keys()) {
        Json pair, color;
        // Uses the save function of colour fields, so colours are written the same way in both
        // places.
        detail::ColorOps.save(&key.color, color, detail::ColorOps);
        pair.Add(double(key.time));
        pair.Add(std::move(color));
        json.Add(std::move(pair));
    }
}

// A plain copy is enough and the clone context is not needed, as curves and gradients hold no
// references to objects.
template <class T> void Assign(void* to, const void* from, CloneContext&, const ValueOps&) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

// Curves with the same number of keys are interpolated; others jump at the end.
void BlendCurve(void* value, const void* from, const void* to, float t) {
    const auto &a = *static_cast<const Curve*>(from), &b = *static_cast<const Curve*>(to);
    // Also decides the wrap modes, which can't be mixed: those of a hold until t reaches 1.
    // Working on a local copy lets the target be the same object as a or b.
    Curve result = t < 1 ? a : b;
    if (a.Keys().size() == b.Keys().size()) {
        std::vector<CurveKey> keys = a.Keys();
        for (size_t i = 0; i < keys.size(); ++i) {
            const CurveKey& other = b.Keys()[i];
            // Keys are paired by index, so their times move too: keys at 1 and 3 meet at 2 when t
            // is 0.5.
            keys[i] = {Lerp(keys[i].time, other.time, t), Lerp(keys[i].value, other.value, t),
                       Lerp(keys[i].inTangent, other.inTangent, t), Lerp(keys[i].outTangent, other.outTangent, t)};
        }
        result.SetKeys(std::move(keys));
    }
    *static_cast<Curve*>(value) = std::move(result);
}
void BlendGradient(void* value, const void* from, const void* to, float t) {
    const auto &a = *static_cast<const Gradient*>(from), &b = *static_cast<const Gradient*>(to);
    Gradient result = t < 1 ? a : b;
    // As with curves, a different number of keys means a jump at t = 1.
    if (a.Keys().size() == b.Keys().size()) {
        std::vector<Gradient::Key> keys = a.Keys();
        for (size_t i = 0; i < keys.size(); ++i)
            keys[i] = {Lerp(keys[i].time, b.Keys()[i].time, t), Lerp(keys[i].color, b.Keys()[i].color, t)};
        result = Gradient(std::move(keys));
    }
    *static_cast<Gradient*>(value) = std::move(result);
}

}  // namespace

namespace detail {

// The generic code knows a field only by its address, so the pointers it passes to these functions
// must point to a live Curve.
const ValueOps CurveOps{.size = sizeof(Curve),
                        .load = LoadCurve,
                        .save = SaveCurve,
                        .copy = Assign<Curve>,
                        .blend = BlendCurve,
                        .create = Create<Curve>,
                        .destroy = Destroy<Curve>};
const ValueOps GradientOps{.size = sizeof(Gradient),
                           .load = LoadGradient,
                           .save = SaveGradient,
                           .copy = Assign<Gradient>,
                           .blend = BlendGradient,
                           .create = Create<Gradient>,
                           .destroy = Destroy<Gradient>};

}  // namespace detail

/*
 * Builds the ready-made tweens. A public function wraps a property in a getter and a setter,
 * Change checks the target and makes a ValueMotion of them, and Start hands that to the
 * TweenSystem. The start value is read when the motion begins, not when the tween is created, so a
 * tween that waits picks up the state at that time. Shakes, hierarchy fades and gradients instead
 * animate a plain share from 0 to 1 and compute their values from it. When nothing can be changed,
 * an empty motion of the same duration takes the place of the real one.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/TweenSystem.h"
#include "engine/audio/Audio.h"
#include "engine/core/World.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

using detail::MotionState;
using detail::TweenSystem;

namespace {

/// Adjusts the start and end values when a motion begins (absolute, relative, shortest turn).
template <class T> using Way = void (*)(T& from, T& to);

template <class T> void Absolute(T&, T&) {}
// Turns an offset into a goal once, as the motion begins: from 3 by 2 ends at 5.
template <class T> void Relative(T& from, T& to) { to = from + to; }
template <class T> void Multiplied(T& from, T& to) { to = from * to; }
/// Ends exactly at the given angle; the start angle may be shifted by whole turns.
void ShortestTurn(float& from, float& to) { from = to - std::remainder(to - from, 360.f); }

template <class T> T Between(T from, T to, float share) { return Lerp(from, to, share); }
// Works in double, so that large numbers stay exact and the difference can't overflow. The result
// is rounded, not cut off: from 0 to 10, share 0.26 gives 3.
template <> int Between(int from, int to, float share) {
    return int(std::lrint(from + (double(to) - from) * double(share)));
}

// Moves one value of type T between two ends that are fixed in Begin. The getter is used for the
// start only; afterwards the motion writes without reading back.
template <class T> class ValueMotion final : public MotionState {
public:
    ValueMotion(float duration, std::function<T()> get, std::function<void(T)> set, T to, Way<T> way)
        : MotionState(duration), _get(std::move(get)), _set(std::move(set)), _given(to), _way(way) {}

protected:
    void Begin() override {
        if (!_get) return;
        _from = _get();
        _to = _given;
        // Must come before the swap, because the way needs the real current value. A relative
        // motion by 2 from 3 with the inherited `from` set runs from 5 back to 3.
        _way(_from, _to);
        if (from) std::swap(_from, _to);
    }
    void Write(float share) override {
        // The end value is written as it is, free of rounding errors from the interpolation.
        if (_set) _set(share == 1 ? _to : Between(_from, _to, share));
    }
    void Release() override {
        MotionState::Release();
        // The functions are moved to locals and destroyed on return, when the members are already
        // empty. Destroying what they captured can run other code, which then finds no
        // half-destroyed function here.
        const auto get = std::exchange(_get, nullptr);
        const auto set = std::exchange(_set, nullptr);
    }

private:
    std::function<T()> _get;
    std::function<void(T)> _set;
    // _given keeps what the caller asked for, since the way overwrites _to. Another Begin can so
    // work out its goal afresh.
    T _from{}, _to{}, _given;
    Way<T> _way;
};

Tween Start(const TweenTarget& target, std::shared_ptr<MotionState> state) {
    // The target is set before the system gets the motion. The cast is needed because TweenTarget
    // refers to its component as const.
    state->SetTarget(target.object, const_cast<Component*>(target.component));
    return TweenSystem::Get().Start(std::move(state));
}

/// Returns an empty target for destroyed objects, which may be freed before the tween starts, and for templates.
TweenTarget Living(const TweenTarget& target) {
    // A dead component counts even if its object lives on. A target without an object is neither
    // dead nor a template and is returned unchanged.
    const bool isDead =
        target.object && (!target.object->IsAlive() || (target.component && !target.component->IsAlive()));
    const bool isTemplate = target.object && target.object->IsTemplate();
    if (isTemplate) EngineLog::Error("templates don't move: " + target.object->Name());
    // The cast selects the constructor for objects, as there is one for components too.
    return isDead || isTemplate ? TweenTarget(static_cast<SceneObject*>(nullptr)) : target;
}

/// `get` and `set` use the target itself: a tween is dropped before its target's memory goes. Without a target nothing
/// is read or written, and the tween is dropped at the end of the frame.
template <class T, class Get, class Set>
Tween Change(const TweenTarget& named, float duration, Get get, Set set, T to, Way<T> way = Absolute<T>) {
    const TweenTarget target = Living(named);
    // Here get and set are dropped without being called. The functions below rely on this: they
    // capture the object pointer before anyone has checked it, even when it is null.
    if (!target.object) return Start(target, std::make_shared<MotionState>(duration));
    return Start(target, std::make_shared<ValueMotion<T>>(duration, std::move(get), std::move(set), to, way));
}

/// Returns the given component, or the first one of that type on the object.
template <class T> T* Part(TweenTarget& target) {
    // A component of another type is no failure yet; the search goes on with its object.
    T* part = dynamic_cast<T*>(const_cast<Component*>(target.component));
    if (!part && target.object) part = target.object->GetComponent<T>();
    // Narrowing the target to the part ties the tween to that component, so Living later checks
    // the component as well as the object.
    if (part)
        target = part;
    else if (target.object)
        EngineLog::ErrorOnce("a tween finds nothing to change on " + target.object->Name());
    return part;
}

template <class T, class Get, class Set>
Tween ChangeRenderer(TweenTarget target, float duration, Get get, Set set, T to) {
    // Has to run before Change, since it replaces the target with the renderer that the lambdas
    // below capture.
    RendererBase* const renderer = Part<RendererBase>(target);
    // Still takes its time, so that sequences keep their length.
    if (!renderer) return Start(Living(target), std::make_shared<MotionState>(duration));
    return Change<T>(
        target, duration, [renderer, get] { return get(*renderer); },
        [renderer, set](T value) { set(*renderer, value); }, to);
}

}  // namespace

// A null component gives an empty target.
TweenTarget::TweenTarget(const Component* component)
    : object(component ? component->Object() : nullptr), component(component) {}

// ---- transforms ----

Tween MoveTo(TweenTarget target, Vec2 position, float duration) {
    // May be null, in which case Change drops both lambdas unused. The same holds for the captured
    // pointers in the functions below.
    SceneObject* const o = target.object;
    return Change<Vec2>(
        target, duration, [o] { return o->LocalPosition().XY(); }, [o](Vec2 p) { o->SetLocalPosition(p); }, position);
}
Tween MoveTo(TweenTarget target, Vec3 position, float duration) {
    SceneObject* const o = target.object;
    return Change<Vec3>(
        target, duration, [o] { return o->LocalPosition(); }, [o](Vec3 p) { o->SetLocalPosition(p); }, position);
}
Tween MoveXTo(TweenTarget target, float x, float duration) {
    SceneObject* const o = target.object;
    return Change<float>(
        target, duration, [o] { return o->LocalPosition().x; }, [o](float value) { o->SetLocalX(value); }, x);
}
Tween MoveYTo(TweenTarget target, float y, float duration) {
    SceneObject* const o = target.object;
    return Change<float>(
        target, duration, [o] { return o->LocalPosition().y; }, [o](float value) { o->SetLocalY(value); }, y);
}
// The offset is passed as the goal and made absolute by Relative: from (1, 2) by (3, 0) ends at
// (4, 2). Later changes to the position by other code don't move that goal.
Tween MoveBy(TweenTarget target, Vec2 offset, float duration) {
    SceneObject* const o = target.object;
    return Change<Vec2>(
        target, duration, [o] { return o->LocalPosition().XY(); }, [o](Vec2 p) { o->SetLocalPosition(p); }, offset,
        Relative<Vec2>);
}
Tween MoveWorldTo(TweenTarget target, Vec2 position, float duration) {
    SceneObject* const o = target.object;
    return Change<Vec2>(
        target, duration, [o] { return o->Position().XY(); }, [o](Vec2 p) { o->SetPosition(p); }, position);
}
Tween MoveWorldTo(TweenTarget target, Vec3 position, float duration) {
    SceneObject* const o = target.object;
    return Change<Vec3>(target, duration, [o] { return o->Position(); }, [o](Vec3 p) { o->SetPosition(p); }, position);
}
Tween MoveWorldXTo(TweenTarget target, float x, float duration) {
    SceneObject* const o = target.object;
    return Change<float>(target, duration, [o] { return o->Position().x; }, [o](float value) { o->SetX(value); }, x);
}
Tween MoveWorldYTo(TweenTarget target, float y, float duration) {
    SceneObject* const o = target.object;
    return Change<float>(target, duration, [o] { return o->Position().y; }, [o](float value) { o->SetY(value); }, y);
}

Tween ScaleTo(TweenTarget target, float scale, float duration) { return ScaleTo(target, Vec2(scale, scale), duration); }
Tween ScaleTo(TweenTarget target, Vec2 scale, float duration) {
    SceneObject* const o = target.object;
    return Change<Vec2>(target, duration, [o] { return o->LocalScale(); }, [o](Vec2 s) { o->SetLocalScale(s); }, scale);
}
// The other axis is read again at each write, so ScaleXTo and ScaleYTo can run on one object at
// the same time.
Tween ScaleXTo(TweenTarget target, float scale, float duration) {
    SceneObject* const o = target.object;
    return Change<float>(
        target, duration, [o] { return o->LocalScale().x; }, [o](float x) { o->SetLocalScale({x, o->LocalScale().y}); },
        scale);
}
Tween ScaleYTo(TweenTarget target, float scale, float duration) {
    SceneObject* const o = target.object;
    return Change<float>(
        target, duration, [o] { return o->LocalScale().y; }, [o](float y) { o->SetLocalScale({o->LocalScale().x, y}); },
        scale);
}
// The factor applies to the scale found at the beginning: (2, 3) by 0.5 ends at (1, 1.5).
Tween ScaleBy(TweenTarget target, float factor, float duration) {
    SceneObject* const o = target.object;
    return Change<Vec2>(
        target, duration, [o] { return o->LocalScale(); }, [o](Vec2 s) { o->SetLocalScale(s); }, {factor, factor},
        Multiplied<Vec2>);
}

static Tween Turn(TweenTarget target, float degrees, float duration, Way<float> way) {
    SceneObject* const o = target.object;
    return Change<float>(
        target, duration, [o] { return o->LocalRotation(); }, [o](float angle) { o->SetLocalRotation(angle); }, degrees,
        way);
}
// From 350 to 10 the difference of -340 becomes 20, so the turn starts at -10 and goes 20 degrees
// forwards.
Tween RotateTo(TweenTarget target, float degrees, float duration) {
    return Turn(target, degrees, duration, ShortestTurn);
}
// Whole turns are kept here: 720 degrees spin the object twice.
Tween RotateBy(TweenTarget target, float degrees, float duration) {
    return Turn(target, degrees, duration, Relative<float>);
}

// ---- shakes ----

namespace {

/// Swings to and fro around the start value, each time in another direction, and ends on it.
struct Shake {
    Vec2 strength;
    int swings;
    float randomness;
    bool fadeOut;
    uint32_t seed;
    Vec2 start;

    // A hash of seed and swing instead of a generator with state, so that the same share gives the
    // same offset however often and in whatever order it is asked for. The unsigned arithmetic is
    // meant to wrap around.
    float Random(int swing) const {  // from -1 to 1; the same for the same swing
        uint32_t x = seed * 0x9E3779B9u + uint32_t(swing) * 0x85EBCA6Bu;
        x = (x ^ x >> 16) * 0x7FEB352Du;
        x = (x ^ x >> 15) * 0x846CA68Bu;
        return float(int32_t(x ^ x >> 16)) / 2147483648.f;
    }
    Vec2 Turn(int swing) const {
        // The first and the last point are the start value itself, so the shake neither begins nor
        // ends with a jump.
        if (swing <= 0 || swing >= swings) return {};
        // With strength on one axis only, the swings follow that axis. Otherwise Random(0) picks
        // one axis for the whole shake; swing 0 returned above, so that number is not used twice.
        const float axis = strength.x == 0 ? 90 : strength.y == 0 ? 0 : Random(0) * 180;
        const float angle = (axis + Random(swing) * randomness) * (Pi / 180);
        // The sign alternates, so the value crosses to the other side each time. With 5 swings and
        // fadeOut the sizes are 0.8, -0.6, 0.4 and -0.2.
        const float size = (swing % 2 ? 1.f : -1.f) * (fadeOut ? 1 - float(swing) / float(swings) : 1);
        return strength * Vec2(std::cos(angle), std::sin(angle)) * size;
    }
    Vec2 At(float share) const {
        // With 5 swings, share 0.3 is place 1.5, halfway between the turning points 1 and 2.
        // Clamping keeps an overshooting ease within the swings.
        const float place = std::clamp(share, 0.f, 1.f) * float(swings);
        const int swing = int(place);
        const float t = place - float(swing);
        // The polynomial in t slows down at both ends, so the motion comes to rest at each turning
        // point.
        return start + Lerp(Turn(swing), Turn(swing + 1), t * t * (3 - 2 * t));
    }
};

Tween StartShake(TweenTarget target, float duration, Shake shake, int vibrato, Vec2 (*get)(const SceneObject&),
                 void (*set)(SceneObject&, Vec2)) {
    SceneObject* const o = target.object;
    // Vibrato counts swings per second: 10 over half a second makes 5. Two is the least that shows
    // anything, because with one swing both points would be the start value.
    shake.swings = std::max(2, int(std::lround(float(vibrato) * duration)));
    shake.seed = TweenSystem::Get().NextShake();
    // Shared, because begin and the setter are separate function objects and the setter needs the
    // start value that begin stores.
    const auto state = std::make_shared<Shake>(shake);
    // Takes the place of a getter: it does the setup when the motion begins, and its 0 is the
    // start of the share.
    const auto begin = [=] {
        state->start = get(*o);
        return 0.f;
    };
    // Runs from 0 to 1. Linear, since At already smooths each swing; another ease would squeeze
    // the swings together in time.
    return Change<float>(
               target, duration, begin, [=](float share) { set(*o, state->At(share)); }, 1)
        .SetEase(Ease::Linear);
}

}  // namespace

Tween ShakePosition(TweenTarget target, float duration, Vec2 strength, int vibrato, float randomness, bool fadeOut) {
    // The swings, the seed and the start value are filled in by StartShake.
    return StartShake(
        target, duration, {.strength = strength, .randomness = randomness, .fadeOut = fadeOut}, vibrato,
        [](const SceneObject& o) { return o.LocalPosition().XY(); },
        [](SceneObject& o, Vec2 p) { o.SetLocalPosition(p); });
}
Tween ShakeScale(TweenTarget target, float duration, Vec2 strength, int vibrato, float randomness, bool fadeOut) {
    return StartShake(
        target, duration, {.strength = strength, .randomness = randomness, .fadeOut = fadeOut}, vibrato,
        [](const SceneObject& o) { return o.LocalScale(); }, [](SceneObject& o, Vec2 s) { o.SetLocalScale(s); });
}

// ---- renderers ----

Tween ColorTo(TweenTarget target, Color color, float duration) {
    return ChangeRenderer<Color>(
        target, duration, [](RendererBase& r) { return r.GetColor(); }, [](RendererBase& r, Color c) { r.SetColor(c); },
        color);
}
Tween FadeTo(TweenTarget target, float alpha, float duration) {
    return ChangeRenderer<float>(
        target, duration, [](RendererBase& r) { return r.Alpha(); }, [](RendererBase& r, float a) { r.SetAlpha(a); },
        alpha);
}
Tween ColorAlong(TweenTarget target, Gradient gradient, float duration) {
    // The eased share serves as the gradient's time. The getter's 0 stands for the start, so the
    // renderer's present colour plays no part.
    return ChangeRenderer<float>(
        target, duration, [](RendererBase&) { return 0.f; },
        [gradient = std::move(gradient)](RendererBase& r, float share) { r.SetColor(gradient.Evaluate(share)); }, 1);
}

namespace {

/// Remembers the authored alpha of a renderer faded by `FadeBelowTo`, so that it can be restored after a fade-out.
struct Faded {
    Ref<RendererBase> renderer;
    // `authored` is the alpha that a fade to 1 returns to, and `written` the last one a fade has
    // set. Comparing `written` with the present alpha reveals changes by other code.
    float authored = 1, written = 1;
    float from = 1, to = 1;
};
// The pointer serves as a key only. Whether the renderer still exists is asked of the Ref in the
// entry, as a new renderer can get the address of an old one.
std::unordered_map<const RendererBase*, std::shared_ptr<Faded>> FadedRenderers;
const EngineReset forgetFaded([] { FadedRenderers.clear(); });

std::shared_ptr<Faded> Remember(RendererBase* renderer) {
    std::shared_ptr<Faded>& known = FadedRenderers[renderer];
    const float now = renderer->Alpha();
    // If 0.8 was faded to 0 and is still 0, the entry stays and a fade to 1 brings back 0.8. If
    // other code has set 0.5 meanwhile, 0.5 becomes the authored alpha.
    if (!known || !known->renderer || known->written != now)  // first seen, or changed by other code since
        known = std::make_shared<Faded>(Faded{.renderer = renderer, .authored = now, .written = now});
    return known;
}

}  // namespace

// The given alpha is a share of each renderer's authored alpha, not the final value: 0.5 takes a
// renderer authored at 0.8 to 0.4.
Tween FadeBelowTo(TweenTarget target, float alpha, float duration) {
    SceneObject* const o = target.object;
    struct Fade {
        std::shared_ptr<Faded> renderer;
        float from, to;
    };
    // Filled by begin and read by write, which each hold a copy of this pointer.
    const auto fades = std::make_shared<std::vector<Fade>>();
    const auto begin = [=] {
        // Drops entries of destroyed renderers, so that the map doesn't grow without end.
        std::erase_if(FadedRenderers, [](const auto& entry) { return !entry.second->renderer; });
        // Keeps a repeated begin from listing renderers twice.
        fades->clear();
        // Inactive renderers are included, so they have the right alpha if they are activated
        // later. Renderers added after this point are not part of the fade.
        for (RendererBase* renderer : o->GetComponentsBelow<RendererBase>(Inactive::Include)) {
            const auto faded = Remember(renderer);
            // Starts at the present alpha, so a fade that interrupts another one goes on without a
            // jump.
            fades->push_back({faded, renderer->Alpha(), faded->authored * alpha});
        }
        return 0.f;
    };
    const auto write = [=](float share) {
        // The Ref is checked at each write, because renderers below the object can be destroyed
        // while the fade runs.
        for (const Fade& fade : *fades)
            if (RendererBase* const renderer = fade.renderer->renderer.Get()) {
                renderer->SetAlpha(share == 1 ? fade.to : Lerp(fade.from, fade.to, share));
                // Reads the alpha back instead of storing the number passed in, so that the exact
                // comparison in Remember holds even if the renderer adjusts it.
                fade.renderer->written = renderer->Alpha();
            }
    };
    // The target is the object at the top, so the tween is tied to it and not to the single
    // renderers.
    return Change<float>(target, duration, begin, write, 1);
}

Tween SizeTo(SpriteRenderer* target, Vec2 size, float duration) {
    return Change<Vec2>(
        target, duration, [target] { return target->Size(); }, [target](Vec2 s) { target->SetSize(s); }, size);
}
// The height is read anew at each write, so other code can change it meanwhile.
Tween WidthTo(SpriteRenderer* target, float width, float duration) {
    return Change<float>(
        target, duration, [target] { return target->Size().x; },
        [target](float w) { target->SetSize({w, target->Size().y}); }, width);
}
Tween MoveLayoutTo(LayoutRect* target, Vec2 anchoredPosition, float duration) {
    return Change<Vec2>(
        target, duration, [target] { return target->AnchoredPosition(); },
        [target](Vec2 p) { target->SetAnchoredPosition(p); }, anchoredPosition);
}
// Any component will do: if it isn't a renderer itself, the first renderer on its object is used.
Tween MaterialTo(Component* renderer, std::string property, float value, float duration) {
    const PropertyId id(property);
    // The material is asked for at each read and write, so no pointer to it is kept between
    // frames.
    return ChangeRenderer<float>(
        renderer, duration, [id](RendererBase& r) { return r.OwnMaterial().GetFloat(id); },
        [id](RendererBase& r, float v) { r.OwnMaterial().SetFloat(id, v); }, value);
}
Tween MaterialTo(Component* renderer, std::string property, Color value, float duration) {
    const PropertyId id(property);
    return ChangeRenderer<Color>(
        renderer, duration, [id](RendererBase& r) { return r.OwnMaterial().GetColor(id); },
        [id](RendererBase& r, Color v) { r.OwnMaterial().SetColor(id, v); }, value);
}

// ---- others ----

Tween SpeedTo(Animator* target, float speed, float duration) {
    return Change<float>(
        target, duration, [target] { return target->Speed(); }, [target](float s) { target->SetSpeed(s); }, speed);
}
Tween VolumeTo(AudioSource* target, float volume, float duration) {
    return Change<float>(
        target, duration, [target] { return target->Volume(); }, [target](float v) { target->SetVolume(v); }, volume);
}

template <class T>
static Tween ChangeValue(T from, T to, float duration, std::function<void(T)> set, TweenTarget owner) {
    // The getter returns the fixed start value. The owner has to be a living object, since Change
    // never calls `set` without one.
    return Change<T>(owner, duration, [from] { return from; }, std::move(set), to);
}
Tween TweenValue(float from, float to, float duration, std::function<void(float)> set, TweenTarget owner) {
    return ChangeValue(from, to, duration, std::move(set), owner);
}
Tween TweenValue(int from, int to, float duration, std::function<void(int)> set, TweenTarget owner) {
    return ChangeValue(from, to, duration, std::move(set), owner);
}
Tween TweenValue(Vec2 from, Vec2 to, float duration, std::function<void(Vec2)> set, TweenTarget owner) {
    return ChangeValue(from, to, duration, std::move(set), owner);
}
Tween TweenValue(Vec3 from, Vec3 to, float duration, std::function<void(Vec3)> set, TweenTarget owner) {
    return ChangeValue(from, to, duration, std::move(set), owner);
}
Tween TweenValue(Color from, Color to, float duration, std::function<void(Color)> set, TweenTarget owner) {
    return ChangeValue(from, to, duration, std::move(set), owner);
}
// Unlike the versions with a fixed start, this one asks for the start value when the motion
// begins.
Tween TweenValue(std::function<float()> get, float to, float duration, std::function<void(float)> set,
                 TweenTarget owner) {
    return Change<float>(owner, duration, std::move(get), std::move(set), to);
}

Tween DelayedCall(float seconds, std::function<void()> f, TweenTarget owner) {
    // The motion changes nothing and only measures the time. It bypasses Change, so the owner has
    // to go through Living here.
    return Start(Living(owner), std::make_shared<MotionState>(seconds)).OnComplete(std::move(f));
}

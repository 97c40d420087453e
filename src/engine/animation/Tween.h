#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/animation/Curve.h"
#include "engine/animation/Ease.h"
#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/util/Math.h"

class Animator;
class AudioSource;
class Component;
class LayoutRect;
class Material;
class SceneObject;
class SpriteRenderer;

/// Motion from the current value to another, and sequences of motions:
///
///     Sequence s(owner);                                   // component or object; killed with it
///     s.Append(MoveTo(panel, {0, 2}, 0.3f).SetEase(Ease::OutBack, 2.0f));
///     s.Join(FadeTo(label, 0, 0.2f));
///     s.AppendCallback(f);
///     s.OnComplete(f).OnKill(f);
///
/// A lone tween starts by itself and belongs to its target. First values and callbacks come in the next tween phase,
/// never inside the building call; start values are read when the tween's own time comes. `OnKill` runs exactly once
/// however it ends: release locks there.

namespace detail {
class SequenceState;
class TweenState;
class TweenSystem;
}  // namespace detail

enum class Loop : uint8_t { Restart, Yoyo, Incremental };
enum class KillMode : uint8_t { Stay, Complete };
inline constexpr int Forever = -1;

/// A handle: copies refer to the same tween, and dropping one doesn't stop it. Calls on an empty handle do nothing. A
/// tween inside a sequence is paused and moved only by that sequence, and its `OnKill` runs when the sequence ends.
class Tween {
public:
    Tween() = default;

    // `amount`: overshoot of back, period of elastic easings
    Tween& SetEase(Ease ease, float amount = 0);
    Tween& SetEase(Curve curve);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, Loop loop = Loop::Restart);
    /// Each callback can be added several times; they run in the order added.
    Tween& OnStart(std::function<void()> f);
    Tween& OnUpdate(std::function<void()> f);
    Tween& OnComplete(std::function<void()> f);
    Tween& OnKill(std::function<void()> f);
    /// Reverses the motion: it starts at the given value and ends at the current one.
    Tween& From();
    /// The tween is killed with this owner instead of with its target.
    Tween& SetOwner(SceneObject* owner);
    Tween& SetOwner(Component* owner);

    /// By default leaves the values as they are and runs only `OnKill`. `Complete` writes the end values, runs the
    /// completion callbacks (the children's too), skips timed callbacks not yet reached, then runs `OnKill`. Safe on an
    /// empty or finished tween, and from the tween's own callback.
    void Kill(KillMode mode = KillMode::Stay);
    void Pause();
    void Resume();
    bool IsPlaying() const;
    /// Neither complete nor killed.
    bool IsActive() const;
    float Duration() const;  // with loops, without the delay; known before playing
    float Elapsed() const;
    /// Jumps there without running callbacks in between.
    void GoTo(float seconds);
    explicit operator bool() const { return IsActive(); }

    /// Lets a routine wait until the tween completes or is killed.
    operator Wait() const;
    Wait::Awaiter operator co_await() const;

protected:
    friend class detail::TweenSystem;
    friend class Sequence;
    Tween& Add(int moment, std::function<void()> f);
    explicit Tween(std::shared_ptr<detail::TweenState> state);
    std::shared_ptr<detail::TweenState> _state;
};

/// Must be built before it starts. A tween added later is refused with an error and runs on its own.
class Sequence : public Tween {
public:
    Sequence() = default;  // an empty handle
    explicit Sequence(SceneObject* owner);
    explicit Sequence(Component* owner);

    /// Starts after everything added so far has ended.
    Sequence& Append(const Tween& tween);
    /// Starts with the last appended one.
    Sequence& Join(const Tween& tween);
    /// Starts at `time`. With a negative time the tween is already in progress in the first frame.
    Sequence& Insert(float time, const Tween& tween);
    Sequence& Prepend(const Tween& tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(std::function<void()> f);
    Sequence& InsertCallback(float time, std::function<void()> f);

private:
    detail::SequenceState* State() const;
    Sequence& Add(int rule, float time, const Tween& tween);
};

// ---- motions. An object or any component on it may be named as target. ----

class TweenTarget {
public:
    TweenTarget(SceneObject* object) : object(object) {}
    TweenTarget(const Component* component);
    template <class T> TweenTarget(const Ref<T>& ref) : TweenTarget(ref.Get()) {}
    SceneObject* object;
    const Component* component = nullptr;  // null if the target was given as an object
};

// Positions are local unless the name says otherwise. One-axis tweens write only their axis; a Vec2 keeps z.
Tween MoveTo(TweenTarget target, Vec2 position, float duration);
Tween MoveTo(TweenTarget target, Vec3 position, float duration);
Tween MoveXTo(TweenTarget target, float x, float duration);
Tween MoveYTo(TweenTarget target, float y, float duration);
Tween MoveBy(TweenTarget target, Vec2 offset, float duration);
Tween MoveWorldTo(TweenTarget target, Vec2 position, float duration);
Tween MoveWorldTo(TweenTarget target, Vec3 position, float duration);
Tween MoveWorldXTo(TweenTarget target, float x, float duration);
Tween MoveWorldYTo(TweenTarget target, float y, float duration);
Tween ScaleTo(TweenTarget target, float scale, float duration);
Tween ScaleTo(TweenTarget target, Vec2 scale, float duration);
Tween ScaleXTo(TweenTarget target, float scale, float duration);
Tween ScaleYTo(TweenTarget target, float scale, float duration);
Tween ScaleBy(TweenTarget target, float factor, float duration);
/// The shortest way round.
Tween RotateTo(TweenTarget target, float degrees, float duration);
/// The full signed angle.
Tween RotateBy(TweenTarget target, float degrees, float duration);
/// Deterministic, and ends on the start value. `vibrato` is in swings per second.
Tween ShakePosition(TweenTarget target, float duration, Vec2 strength, int vibrato = 10, float randomness = 90,
                    bool fadeOut = true);
Tween ShakeScale(TweenTarget target, float duration, Vec2 strength, int vibrato = 10, float randomness = 90,
                 bool fadeOut = true);

/// Targets the given renderer, or the first one on the object itself: sprite, text or mesh.
Tween ColorTo(TweenTarget target, Color color, float duration);
Tween FadeTo(TweenTarget target, float alpha, float duration);
/// Fades every renderer in the subtree from its current alpha to `alpha` times its authored alpha.
Tween FadeBelowTo(TweenTarget target, float alpha, float duration);
Tween ColorAlong(TweenTarget target, Gradient gradient, float duration);
Tween SizeTo(SpriteRenderer* target, Vec2 size, float duration);  // drawn size, apart from scale
Tween WidthTo(SpriteRenderer* target, float width, float duration);
Tween MoveLayoutTo(LayoutRect* target, Vec2 anchoredPosition, float duration);
Tween MaterialTo(Component* renderer, std::string property, float value, float duration);
Tween MaterialTo(Component* renderer, std::string property, Color value, float duration);
Tween SpeedTo(Animator* target, float speed, float duration);
Tween VolumeTo(AudioSource* target, float volume, float duration);

/// Tweens any value through a setter that is called on every step. `get` is read when the tween starts.
Tween TweenValue(float from, float to, float duration, std::function<void(float)> set, TweenTarget owner);
Tween TweenValue(Vec2 from, Vec2 to, float duration, std::function<void(Vec2)> set, TweenTarget owner);
Tween TweenValue(Vec3 from, Vec3 to, float duration, std::function<void(Vec3)> set, TweenTarget owner);
Tween TweenValue(Color from, Color to, float duration, std::function<void(Color)> set, TweenTarget owner);
Tween TweenValue(int from, int to, float duration, std::function<void(int)> set, TweenTarget owner);
Tween TweenValue(std::function<float()> get, float to, float duration, std::function<void(float)> set,
                 TweenTarget owner);
/// Calls `f` once after the time.
Tween DelayedCall(float seconds, std::function<void()> f, TweenTarget owner);

/// Kills the tweens with this target, also inside sequences. A renderer, animator or audio source matches only itself;
/// any other component matches its whole object.
void KillTweensOf(const SceneObject* object, KillMode mode = KillMode::Stay);
void KillTweensOf(const Component* component, KillMode mode = KillMode::Stay);

/// Reserves memory; it is not a limit.
void SetTweenCapacity(int tweens, int sequences);
/// A sequence counts as one.
int ActiveTweenCount();

/*
 * Gives game code light handles to tweens whose state is shared and run elsewhere. Settings are
 * written straight into the TweenState and return the handle for chaining; an empty handle lets
 * them pass without effect. A Sequence is the same handle around a SequenceState, and its building
 * calls differ only in the rule, time, length or callback of the item they pass to that state's
 * Add. Killing by target goes through TweenSystem with a filter instead of a handle.
 */
#include "engine/animation/Tween.h"

#include "engine/animation/Animator.h"
#include "engine/animation/SequenceState.h"
#include "engine/animation/TweenSystem.h"
#include "engine/audio/Audio.h"
#include "engine/render/Sorting.h"

using detail::SequenceState;
using detail::TweenState;
using detail::TweenSystem;

Tween::Tween(std::shared_ptr<TweenState> state) : _state(std::move(state)) {}

// ---- settings ----

Tween& Tween::SetEase(Ease ease, float amount) {
    if (!_state) return *this;
    _state->ease = ease;
    _state->easeAmount = amount;
    // A curve set earlier would otherwise stay beside the new ease, and IsWarped would count it
    // even for a linear one.
    _state->easeCurve = nullptr;
    return *this;
}
Tween& Tween::SetEase(Curve curve) {
    if (_state) _state->easeCurve = std::make_unique<Curve>(std::move(curve));
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    // Step measures its clock against the delay, so a change after the beginning would shift the
    // running motion. Negative delays become 0.
    if (_state && !_state->HasBegun()) _state->delay = std::max(seconds, 0.f);
    return *this;
}
Tween& Tween::SetLoops(int count, Loop loop) {
    if (!_state) return *this;
    // Forever is -1 and must escape the clamp; other counts below 1, such as 0 or -5, play once.
    _state->loops = count == Forever ? Forever : std::max(count, 1);
    _state->loop = loop;
    return *this;
}
Tween& Tween::Add(int moment, std::function<void()> f) {
    // The header only forward-declares TweenState, so the moment travels as an int and regains its
    // type here.
    if (_state) _state->Add(TweenState::Moment(moment), std::move(f));
    return *this;
}
Tween& Tween::OnStart(std::function<void()> f) { return Add(TweenState::Started, std::move(f)); }
Tween& Tween::OnUpdate(std::function<void()> f) { return Add(TweenState::Updated, std::move(f)); }
Tween& Tween::OnComplete(std::function<void()> f) { return Add(TweenState::Completed, std::move(f)); }
Tween& Tween::OnKill(std::function<void()> f) { return Add(TweenState::Killed, std::move(f)); }
Tween& Tween::From() {
    if (_state) _state->from = true;
    return *this;
}
Tween& Tween::SetOwner(SceneObject* owner) {
    if (_state) _state->SetOwner(owner, nullptr);
    return *this;
}
Tween& Tween::SetOwner(Component* owner) {
    if (_state) _state->SetOwner(owner ? owner->Object() : nullptr, owner);
    return *this;
}

// ---- running ----

// A callback may reassign this handle, so the call keeps its own reference to the state.
void Tween::Kill(KillMode mode) {
    if (const auto state = _state) state->Kill(mode);
}
void Tween::GoTo(float seconds) {
    if (const auto state = _state) state->GoTo(seconds);
}
void Tween::Pause() {
    if (_state) _state->paused = true;
}
void Tween::Resume() {
    if (_state) _state->paused = false;
}
bool Tween::IsPlaying() const {
    if (!IsActive() || _state->IsFrozen()) return false;
    const TweenState* root = _state.get();
    while (root->parent) root = root->parent;
    // A sequence moves its children through Drive, which ignores their own paused flag, so the
    // root's flag is the one that counts.
    return !root->paused && !root->HasEnded();
}
// A tween inside a sequence completes without ending, because it may be played again in the next
// loop; hence both checks.
bool Tween::IsActive() const { return _state && !_state->HasEnded() && !_state->IsComplete(); }
float Tween::Duration() const { return _state ? float(_state->Measure()) : 0; }
float Tween::Elapsed() const { return _state ? float(_state->Elapsed()) : 0; }

Tween::operator Wait() const {
    // The condition holds its own copy of the handle, so the state stays alive while a routine
    // waits, even if the caller's handle is gone.
    return Until([tween = *this] { return !tween.IsActive(); });
}
Wait::Awaiter Tween::operator co_await() const { return Wait::Awaiter(*this); }

// ---- sequences ----

Sequence::Sequence(SceneObject* owner) : Tween(TweenSystem::Get().Start(std::make_shared<SequenceState>())) {
    SetOwner(owner);
}
Sequence::Sequence(Component* owner) : Tween(TweenSystem::Get().Start(std::make_shared<SequenceState>())) {
    SetOwner(owner);
}

// The cast relies on both owner constructors putting a SequenceState into _state; an empty handle
// yields null, so callers test _state first.
SequenceState* Sequence::State() const { return static_cast<SequenceState*>(_state.get()); }

Sequence& Sequence::Add(int rule, float time, const Tween& tween) {
    // If the state refuses the tween, it logs an error and the chain goes on without that item.
    if (_state && tween._state) State()->Add({.rule = SequenceState::Rule(rule), .time = time, .tween = tween._state});
    return *this;
}
Sequence& Sequence::Append(const Tween& tween) { return Add(int(SequenceState::Rule::AtEnd), 0, tween); }
Sequence& Sequence::Join(const Tween& tween) { return Add(int(SequenceState::Rule::WithLast), 0, tween); }
Sequence& Sequence::Insert(float time, const Tween& tween) {
    // With a time of -0.5 the tween is already 0.5 s in when the sequence's head is at 0, less any
    // delay of its own.
    return Add(int(SequenceState::Rule::AtTime), time, tween);
}
Sequence& Sequence::Prepend(const Tween& tween) { return Add(int(SequenceState::Rule::InFront), 0, tween); }
Sequence& Sequence::AppendInterval(float seconds) {
    // An item with neither tween nor callback: its length merely pushes back the end at which the
    // next appended item starts.
    if (_state) State()->Add({.length = std::max(seconds, 0.f)});
    return *this;
}
Sequence& Sequence::AppendCallback(std::function<void()> f) {
    // It has no length, so the next appended item gets the same start time and runs after it by
    // order.
    if (_state) State()->Add({.call = std::move(f)});
    return *this;
}
Sequence& Sequence::InsertCallback(float time, std::function<void()> f) {
    // A time past the current end lengthens the sequence: a callback at 5 in a sequence of 2 s
    // makes it last 5 s.
    if (_state) State()->Add({.rule = SequenceState::Rule::AtTime, .time = time, .call = std::move(f)});
    return *this;
}

// ---- all tweens ----

void KillTweensOf(const SceneObject* object, KillMode mode) {
    if (object)
        TweenSystem::Get().Kill(
            [](const TweenState& state, const void* wanted) {
                return state.IsTarget(static_cast<const SceneObject*>(wanted));
            },
            object, mode);
}
void KillTweensOf(const Component* component, KillMode mode) {
    if (!component) return;
    const bool isPart = dynamic_cast<const RendererBase*>(component) || dynamic_cast<const Animator*>(component) ||
                        dynamic_cast<const AudioSource*>(component);
    if (!isPart) return KillTweensOf(component->Object(), mode);
    // The filter casts the untyped pointer back to const Component*, so it must be passed as
    // exactly that type and not as a derived one.
    TweenSystem::Get().Kill([](const TweenState& state,
                               const void* wanted) { return state.IsTarget(static_cast<const Component*>(wanted)); },
                            component, mode);
}

void SetTweenCapacity(int tweens, int sequences) { TweenSystem::Get().Reserve(tweens + sequences); }
int ActiveTweenCount() { return TweenSystem::Get().Count(); }

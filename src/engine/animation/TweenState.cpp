/*
 * Carries a tween from its delay through its loops to completion and end, and raises the callbacks
 * on the way. Step advances the clock of a tween and calls Drive, which sequences call directly
 * for their children; Drive begins the tween when needed, seeks and completes it. Finish jumps to
 * the end values, and End closes the tween for good. Since callbacks may re-enter these methods,
 * _jumps, _finishing and _ended tell the outer call what happened meanwhile. MotionState turns a
 * time into a loop and a share of it.
 */
#include "engine/animation/TweenState.h"

#include "engine/animation/SequenceState.h"

using detail::MotionState;
using detail::TweenState;

// ---- ownership ----

static Ref<Entity> Name(SceneObject* object, Component* component) {
    if (component) return component;
    return object;
}

void TweenState::SetTarget(SceneObject* object, Component* component) {
    // The target is also the owner until SetOwner names another, so SetOwner has to come after
    // this call.
    _owner = _target = Name(object, component);
    _object = object;
    _component = component;
    _isAimed = true;
}

void TweenState::SetOwner(SceneObject* object, Component* component) {
    _owner = Name(object, component);
    // A tween without a target, such as a sequence, borrows the owner's object, which
    // ReportException names.
    if (!_isAimed) _object = _owner ? object : nullptr;
}

bool TweenState::IsFrozen() const {
    const TweenState* root = this;
    while (root->parent) root = root->parent;
    return !root->_owner;
}

void TweenState::Find(Filter wanted, const void* argument, std::vector<std::shared_ptr<TweenState>>& found) {
    if (!_ended && wanted(*this, argument)) found.push_back(shared_from_this());
}

// ---- time ----

double TweenState::Total() const {
    // Comes before the Forever case, so that an endless tween without length has a total of 0 and
    // not infinity.
    if (_duration <= Tolerance) return 0;
    return loops == Forever ? std::numeric_limits<double>::infinity() : _duration * loops;
}

bool TweenState::Step(double delta) {
    if (_ended || paused || IsOrphan()) return _begun;
    _clock += delta;
    // The clock includes the delay: with a delay of 0.5, a clock of 0.7 drives the tween at 0.2.
    if (_clock < delay - Tolerance) return false;
    Drive(std::max(_clock - delay, 0.0), {});
    if (_complete) End();
    return true;
}

void TweenState::Drive(double time, Course course) {
    if (_ended || IsOrphan()) return;
    const bool before = time < -Tolerance;
    // Keeps a child whose turn hasn't come from beginning, and so from reading its start values
    // too early.
    if (before && _place == Place::Before) return;
    const Busy busy(*this);
    const uint32_t jumps = _jumps;
    if (!_startRaised && !course.silent) {
        _startRaised = true;
        // Raised ahead of BeginOnce, so the callback can still change the ease or the target's
        // values before they are read.
        Raise(Started);
        if (WasInterrupted(jumps)) return;
    }
    BeginOnce();
    // Must follow BeginOnce, since a sequence learns its duration in Begin.
    const double total = Total();
    const bool after = !before && time >= total - Tolerance;
    if (after && _place == Place::After && (_complete || course.backward)) return;
    _place = before ? Place::Before : after ? Place::After : Place::Within;
    _time = before ? 0 : after ? total : std::max(time, 0.0);
    if (before)
        SeekStart(course);
    else
        Seek(_time, course);
    if (WasInterrupted(jumps)) return;
    if (course.silent) {
        // A silent jump past the end counts as complete without raising OnComplete; a jump back
        // clears it again.
        _complete = after;
        return;
    }
    Raise(Updated);
    if (after && !course.backward && !_complete && !WasInterrupted(jumps)) Complete();
}

void TweenState::GoTo(double time) {
    if (_ended || parent) return;
    // Tells a Drive further up the call stack, when a callback calls this, to stop instead of
    // writing its older time.
    ++_jumps;
    _clock = delay + std::max(time, 0.0);
    Drive(_clock - delay, {.silent = true});
    // Reaching the end is left to the next step, which runs the completion callbacks.
    if (_place == Place::After) _place = Place::Within;
    // Left set, it would make the next Step end the tween with OnComplete never raised.
    _complete = false;
}

void TweenState::BeginOnce() {
    if (_begun) return;
    _begun = true;
    _ease = ease;
    // The default gives way to linear inside an eased sequence, so that motions aren't eased
    // twice. An ease chosen explicitly is kept.
    if (ease == Ease::Unset) {
        _ease = Ease::OutQuad;
        for (const SequenceState* above = parent; above; above = above->parent)
            if (above->IsWarped()) _ease = Ease::Linear;
    }
    Guard("start value", [this] { Begin(); });
}

void TweenState::Renew() {
    _begun = false;
    _complete = false;
    _place = Place::Before;
}

// ---- ending ----

void TweenState::Complete() {
    _complete = true;
    _finishing = true;
    Raise(Completed);
    _finishing = false;
    // Carries out an End that a completion callback asked for and that was put off while
    // _finishing was set.
    if (_endWanted) End();
}

void TweenState::Finish() {
    if (_ended || _complete || _finishing) return;
    const Busy busy(*this);
    _finishing = true;
    ++_jumps;  // aborts a step in progress
    // SeekEnd needs what Begin works out, even for a tween that never ran.
    BeginOnce();
    SeekEnd();
    _place = Place::After;
    _time = loops == Forever ? _time : Total();
    Raise(Updated);
    Complete();
}

void TweenState::End() {
    if (_ended) return;
    if (_finishing) {  // its completion callbacks come first
        _endWanted = true;
        return;
    }
    const Busy busy(*this);
    // Set before any callback runs, so a Kill from within OnKill returns at once and OnKill isn't
    // raised twice.
    _ended = true;
    EndChildren();
    Raise(Killed);
}

void TweenState::Kill(KillMode mode) {
    if (_ended) return;
    const Busy busy(*this);
    if (mode == KillMode::Complete) Finish();
    End();
}

// ---- callbacks ----

void TweenState::Add(Moment moment, std::function<void()> call) {
    if (_ended || !call) return;
    std::unique_ptr<Call>* end = &_calls;
    while (*end) end = &(*end)->next;
    *end = std::make_unique<Call>(moment, std::move(call));
    _moments |= moment;
}

void TweenState::Raise(Moment moment) {
    // Also guarantees that the list isn't empty, which the walk to its last call relies on.
    if (!(_moments & moment)) return;
    const Call* last = _calls.get();
    while (last->next) last = last->next.get();  // callbacks added meanwhile run next time
    // Moments are single bits, so the values 1, 2, 4 and 8 index their names directly.
    static constexpr const char* names[] = {"", "OnStart", "OnUpdate", "", "OnComplete", "", "", "", "OnKill"};
    for (const Call* call = _calls.get(); call; call = call == last ? nullptr : call->next.get()) {
        if (call->moment != moment) continue;
        // An earlier callback in the list may have killed the tween; the remaining ones are then
        // dropped, except those for OnKill.
        if (_ended && moment != Killed) return;
        Guard(names[moment], call->function);
    }
}

void TweenState::ReportException(const char* place) const {
    EngineLog::Exception("tween of " + (_object ? _object->Name() : "nothing") + ", " + place);
}

// ---- motions ----

void MotionState::WriteLoop(double index, double share) {
    // Mirrored before easing, so the way back retraces the same curve: share 0.25 in loop 1
    // becomes 0.75.
    if (loop == Loop::Yoyo && std::fmod(index, 2) != 0) share = 1 - share;
    const float eased = Eased(float(share)) + (loop == Loop::Incremental ? float(index) : 0);
    Guard("setter", [&] { Write(eased); });
}

void MotionState::Seek(double time, Course) {
    double index = loops == Forever ? 0 : loops - 1, share = 1;
    if (_duration > Tolerance) {
        const double passes = time / _duration;
        // With 3 loops of 2 s, time 5 gives index 2 and share 0.5. Time 6 stays at index 2 with
        // share 1, writing the end value rather than the start of a fourth loop.
        index = loops == Forever ? std::floor(passes) : std::min(std::floor(passes), index);
        share = std::min(passes - index, 1.0);
    }
    WriteLoop(index, share);
}

void MotionState::SeekEnd() {
    if (loops != Forever) return Seek(Total(), {});
    // An endless motion has no last loop. An incremental one finishes its current loop: 5 s into
    // loops of 2 s gives index 2 and a written value of 3.
    WriteLoop(loop == Loop::Incremental ? std::floor(Elapsed() / std::max(_duration, Tolerance)) : 0, 1);
}

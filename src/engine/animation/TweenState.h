#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

namespace detail {

/// The state behind a `Tween` handle: timing, ownership and callbacks. Subclasses write the values.
///
/// It is stepped by the tween system or driven by its sequence. Its time counts from the end of the delay through all
/// loops. A callback may kill it or make it jump, so the state is checked again after each one.
class TweenState : public std::enable_shared_from_this<TweenState> {
public:
    /// Times closer than this are the same, so that 18 frames make 0.3 seconds whatever the rounding.
    static constexpr double Tolerance = 1e-5;

    enum Moment : uint8_t { Started = 1, Updated = 2, Completed = 4, Killed = 8 };
    /// The direction in which a sequence runs, and whether callbacks are called.
    struct Course {
        bool backward = false, silent = false;
    };
    using Filter = bool (*)(const TweenState&, const void* argument);

    TweenState() = default;
    TweenState(const TweenState&) = delete;
    virtual ~TweenState() = default;

    // ---- settings ----
    Ease ease = Ease::Unset;
    float easeAmount = 0;
    std::unique_ptr<const Curve> easeCurve;
    double delay = 0;
    int loops = 1;
    Loop loop = Loop::Restart;
    bool from = false;  // the current value is the end
    bool paused = false;
    SequenceState* parent = nullptr;

    /// The tween changes the target, is owned by it, and is dropped when it is destroyed.
    void SetTarget(SceneObject* object, Component* component);
    /// When the owner is destroyed the tween freezes, and is killed at the end of that frame.
    void SetOwner(SceneObject* object, Component* component);
    bool IsTarget(const SceneObject* object) const { return _isAimed && _object == object; }
    bool IsTarget(const Component* component) const { return _isAimed && _component == component; }
    void Add(Moment moment, std::function<void()> call);

    // ---- state ----
    bool HasBegun() const { return _begun; }
    bool HasEnded() const { return _ended; }
    /// Inside a sequence this refers to the sequence's current loop.
    bool IsComplete() const { return _complete; }
    /// Its owner or target has died.
    bool IsOrphan() const { return !_owner || (_isAimed && !_target); }
    /// True if its ultimate owner has been destroyed.
    bool IsFrozen() const;
    double Elapsed() const { return _time; }
    /// The duration of all loops; infinity for an endless tween.
    double Total() const;
    /// Like `Total`, but also valid before the tween has begun.
    virtual double Measure() { return Total(); }

    // ---- running ----
    /// Advances a standalone tween by one frame. Returns true once its delay is over.
    bool Step(double delta);
    /// Called by a sequence to move its child to a time, which may be before the start or after the end.
    void Drive(double time, Course course);
    void GoTo(double time);
    void Kill(KillMode mode);
    /// Runs `OnKill`, once.
    void End();
    /// Writes the end values and runs the completion callbacks.
    void Finish();

    /// Lets the callbacks run again in the sequence's next loop.
    virtual void ForgetCalls() { _complete = false; }
    /// Rewinds to before the start, so that the start values are read again.
    virtual void Renew();
    /// Collects this tween or its descendants if they pass the filter.
    virtual void Find(Filter wanted, const void* argument, std::vector<std::shared_ptr<TweenState>>& found);

protected:
    /// Reads the start values.
    virtual void Begin() {}
    virtual void SeekStart(Course course) = 0;
    /// `time` runs from 0 to `Total`.
    virtual void Seek(double time, Course course) = 0;
    virtual void SeekEnd() = 0;
    virtual void EndChildren() {}
    /// Drops all callbacks, since they may hold a reference to this tween.
    virtual void Release() { const auto calls = std::move(_calls); }

    float Eased(float share) const {
        return easeCurve ? easeCurve->Evaluate(share) : Evaluate(_ease, share, easeAmount);
    }
    /// Calls game code and catches its exceptions.
    template <class F> void Guard(const char* place, F&& call) const {
        try {
            call();
        } catch (...) {
            ReportException(place);
        }
    }
    uint32_t Jumps() const { return _jumps; }
    bool WasInterrupted(uint32_t jumps) const { return _ended || jumps != _jumps; }

    double _duration = 0;  // of one loop

private:
    enum class Place : uint8_t { Before, Within, After };
    struct Call {
        Moment moment;
        std::function<void()> function;
        std::unique_ptr<Call> next;
    };
    /// While a `Busy` exists, callbacks are not freed, since they may be on the stack.
    struct Busy {
        explicit Busy(TweenState& state) : state(state) { ++state._busy; }
        ~Busy() {
            if (--state._busy == 0 && state._ended) state.Release();
        }
        TweenState& state;
    };

    void BeginOnce();
    void Complete();
    void Raise(Moment moment);
    void ReportException(const char* place) const;

    std::unique_ptr<Call> _calls;  // a linked list, since callbacks may add others
    Ref<Entity> _owner, _target;
    const SceneObject* _object = nullptr;  // the target, else the owner
    const Component* _component = nullptr;
    double _clock = 0;  // time of a standalone tween, including its delay
    double _time = 0;
    uint32_t _jumps = 0;
    int _busy = 0;
    uint8_t _moments = 0;
    Place _place = Place::Before;
    Ease _ease = Ease::Linear;
    bool _isAimed = false;
    bool _begun = false, _startRaised = false, _complete = false, _finishing = false, _endWanted = false,
         _ended = false;
};

/// Animates one value. This base class writes nothing and only takes time.
class MotionState : public TweenState {
public:
    explicit MotionState(float duration) { _duration = std::max(duration, 0.f); }

protected:
    /// 0 is the start value, 1 the end; some easings go beyond both.
    virtual void Write(float share) {}

    void SeekStart(Course) override { WriteLoop(0, 0); }
    void Seek(double time, Course) override;
    void SeekEnd() override;

private:
    void WriteLoop(double index, double share);
};

}  // namespace detail

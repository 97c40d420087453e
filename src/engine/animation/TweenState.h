#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

namespace detail {

/// What a `Tween` names: when it runs, whom it belongs to and whom it calls. The derived class knows what changes.
///
/// It is stepped by the tween system, or driven by the sequence that holds it. Its time counts from its own start,
/// after the delay, through all loops. Callbacks may do anything to it, also end it or jump: after each one that is
/// asked anew.
class TweenState : public std::enable_shared_from_this<TweenState> {
public:
    /// Times closer than this are the same, so that 18 frames make 0.3 seconds whatever the rounding.
    static constexpr double Tolerance = 1e-5;

    enum Moment : uint8_t { Started = 1, Updated = 2, Completed = 4, Killed = 8 };
    /// Which way a sequence runs, and whether callbacks hear of it.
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

    /// Changes it, belongs to it, and is dropped when it dies.
    void SetTarget(SceneObject* object, Component* component);
    /// Frozen when it dies, killed at the end of that frame.
    void SetOwner(SceneObject* object, Component* component);
    bool IsTarget(const SceneObject* object) const { return _isAimed && _object == object; }
    bool IsTarget(const Component* component) const { return _isAimed && _component == component; }
    void Add(Moment moment, std::function<void()> call);

    // ---- state ----
    bool HasBegun() const { return _begun; }
    bool HasEnded() const { return _ended; }
    /// In a sequence: in this loop of it.
    bool IsComplete() const { return _complete; }
    /// Its owner or target has died.
    bool IsOrphan() const { return !_owner || (_isAimed && !_target); }
    /// What it belongs to in the end has died.
    bool IsFrozen() const;
    double Elapsed() const { return _time; }
    /// All loops; endless is infinite.
    double Total() const;
    /// The same, also before it has begun.
    virtual double Measure() { return Total(); }

    // ---- running ----
    /// A frame of a lone tween. True from the frame on in which its own time comes.
    bool Step(double delta);
    /// Sequences bring their children to a time, which may lie before the start or behind the end.
    void Drive(double time, Course course);
    void GoTo(double time);
    void Kill(KillMode mode);
    /// Runs `OnKill`, once.
    void End();
    /// End values and completion callbacks.
    void Finish();

    /// What was called in this loop of its sequence may be called again.
    virtual void ForgetCalls() { _complete = false; }
    /// Back in front of its start, whose values it will read anew.
    virtual void Renew();
    /// Itself, or what is inside it.
    virtual void Find(Filter wanted, const void* argument, std::vector<std::shared_ptr<TweenState>>& found);

protected:
    /// Reads the start values.
    virtual void Begin() {}
    virtual void SeekStart(Course course) = 0;
    /// From 0 to `Total`.
    virtual void Seek(double time, Course course) = 0;
    virtual void SeekEnd() = 0;
    virtual void EndChildren() {}
    /// Lets go of all functions, which may hold this tween.
    virtual void Release() { const auto calls = std::move(_calls); }

    float Eased(float share) const {
        return easeCurve ? easeCurve->Evaluate(share) : Evaluate(_ease, share, easeAmount);
    }
    /// Calls what belongs to the game; exceptions end there.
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
    /// While one exists, functions that may be on the stack are kept.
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

    std::unique_ptr<Call> _calls;  // a chain, as callbacks may add others
    Ref<Entity> _owner, _target;
    const SceneObject* _object = nullptr;  // the target, else the owner
    const Component* _component = nullptr;
    double _clock = 0;  // of a lone tween, with its delay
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

/// One value on its way. As it stands it only takes its time.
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

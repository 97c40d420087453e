#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <source_location>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

/// Work that goes on over many frames, written as one function:
///
///     Routine Knock(Ref<Door> door, int times) {
///         for (int i = 0; i < times; ++i) { if (door) door->Shake(); co_await Seconds(0.2f); }
///     }
///     RoutineHandle h = PrepareRoutine(Knock(door, 3), {.onCompleted = ..., .onKilled = ...});
///     h.Start();
///     StartRoutine([this, id]() -> Routine { co_await Seconds(1); Use(id); });   // uncalled: kept with its captures
///
/// Routine functions take values and `Ref`s, never references: those die while the routine waits. Lambdas are handed
/// over uncalled. A routine may have ended when `Start` returns: prepare, store the handle, start.

class Wait;
class RoutineRunner;
class RoutineHandle;
template <class T> class RoutineOf;
using Routine = RoutineOf<void>;

namespace detail {
class RoutineTask;

struct PromiseBase {
    RoutineTask* task = nullptr;
    std::coroutine_handle<> parent;
    std::exception_ptr error;
    std::source_location function;  // the coroutine's function, for error messages

    std::suspend_always initial_suspend() noexcept { return {}; }
    void unhandled_exception() noexcept { error = std::current_exception(); }
    struct Final {
        bool await_ready() noexcept { return false; }
        template <class P> void await_suspend(std::coroutine_handle<P> ended) noexcept { End(ended.promise()); }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    static void End(PromiseBase& promise) noexcept;
    void Enter(PromiseBase& outer, std::coroutine_handle<> outerFrame, std::coroutine_handle<> frame);
};

template <class T> struct Promise : PromiseBase {
    std::optional<T> value;
    RoutineOf<T> get_return_object(std::source_location place = std::source_location::current());
    template <class U> void return_value(U&& result) { value.emplace(std::forward<U>(result)); }
};
template <> struct Promise<void> : PromiseBase {
    Routine get_return_object(std::source_location place = std::source_location::current());
    void return_void() {}
};

class WaitAwaiter;

}  // namespace detail

/// The return type of a routine function. When another routine awaits it, it starts at once, and the outer routine
/// resumes in the same step in which it ends.
template <class T = void> class [[nodiscard]] RoutineOf {
public:
    using promise_type = detail::Promise<T>;

    RoutineOf() = default;
    explicit RoutineOf(std::coroutine_handle<promise_type> frame) : _frame(frame) {}
    RoutineOf(RoutineOf&& other) noexcept
        : _frame(std::exchange(other._frame, {})), _driver(std::move(other._driver)) {}
    RoutineOf& operator=(RoutineOf&& other) noexcept {
        std::swap(_frame, other._frame);
        std::swap(_driver, other._driver);
        return *this;
    }
    ~RoutineOf() {
        if (_frame) _frame.destroy();
    }

    /// Runs to the next wait and returns it, or nullopt if the routine has ended. For callers that step a routine
    /// themselves and forward its waits; the caller decides when a wait is over.
    std::optional<Wait> Step();
    bool IsOver() const { return !_frame || _frame.done(); }

    bool await_ready() const noexcept { return IsOver(); }
    template <class P> void await_suspend(std::coroutine_handle<P> outer) noexcept {
        _frame.promise().Enter(outer.promise(), outer, _frame);
    }
    T await_resume() {
        if (_frame && _frame.promise().error) std::rethrow_exception(_frame.promise().error);
        if constexpr (!std::is_void_v<T>) return std::move(*_frame.promise().value);
    }

private:
    friend class detail::RoutineTask;
    std::coroutine_handle<promise_type> _frame;
    std::shared_ptr<detail::RoutineTask> _driver;  // used by `Step`
};

template <class T> RoutineOf<T> detail::Promise<T>::get_return_object(std::source_location place) {
    function = place;
    return RoutineOf<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Routine detail::Promise<void>::get_return_object(std::source_location place) {
    function = place;
    return Routine(std::coroutine_handle<Promise>::from_promise(*this));
}

/// What a routine can wait for: a plain value that can be shared and returned from functions.
class Wait {
public:
    enum class Kind : uint8_t { Frames, Seconds, Until, EndOfFrame };

    Wait(Kind kind, double amount) : _kind(kind), _amount(amount) {}
    explicit Wait(std::function<bool()> until) : _kind(Kind::Until), _until(std::move(until)) {}

    Kind GetKind() const { return _kind; }
    double Amount() const { return _amount; }  // frames or seconds
    bool IsTrue() const { return _until(); }

    using Awaiter = detail::WaitAwaiter;
    Awaiter operator co_await() const;

private:
    Kind _kind;
    double _amount = 0;
    std::function<bool()> _until;
};

namespace detail {

/// A wait in progress. It owns a copy of the wait, since its creator may be destroyed meanwhile.
class WaitAwaiter {
public:
    explicit WaitAwaiter(Wait wait);
    bool await_ready() const noexcept { return _overAtOnce; }
    template <class P> void await_suspend(std::coroutine_handle<P> frame) noexcept { Suspend(frame.promise()); }
    void await_resume() const {
        if (_error) std::rethrow_exception(_error);
    }

    /// Polled at most once per frame. An exception from a condition ends the wait and is rethrown in the routine.
    bool IsOver() noexcept;
    const Wait& What() const { return _wait; }

private:
    void Suspend(PromiseBase& promise) noexcept;
    Wait _wait;
    int64_t _frame;
    double _time;
    bool _overAtOnce;
    std::exception_ptr _error;
};

}  // namespace detail

inline Wait::Awaiter Wait::operator co_await() const { return Awaiter(*this); }

/// Waits for the next frame's routine phase.
Wait NextFrame();
/// Waits `count` frames; 0 doesn't wait at all.
Wait Frames(int count);
/// Game time: ends in the first later frame with at least that much elapsed.
Wait Seconds(double seconds);
/// Tested at once, then once a frame.
Wait Until(std::function<bool()> condition);
Wait While(std::function<bool()> condition);
/// Waits until this frame has been drawn.
Wait EndOfFrame();

/// Set by code, awaited by routines. Copies share their state.
class Signal {
public:
    void Set() { *_set = true; }
    void Reset() { *_set = false; }
    bool IsSet() const { return *_set; }
    Wait::Awaiter operator co_await() const { return Wait::Awaiter(_wait); }
    operator Wait() const { return _wait; }

private:
    std::shared_ptr<bool> _set = std::make_shared<bool>(false);
    Wait _wait{[set = _set] { return *set; }};
};

/// A routine, or an uncalled function that returns one and is kept with its captures until the end.
class RoutineSource {
public:
    RoutineSource(Routine routine) : _routine(std::move(routine)) {}
    template <class F>
        requires std::is_same_v<std::invoke_result_t<F&>, Routine>
    RoutineSource(F make) : _make(std::move(make)) {}

private:
    friend class detail::RoutineTask;
    Routine _routine;
    std::function<Routine()> _make;
};

/// Exactly one of the two callbacks runs.
struct RoutineOptions {
    std::function<void()> onCompleted;
    std::function<void()> onKilled;
    /// Component routines only: keeps running while the object is inactive, for flows that hold locks while a dialog
    /// hides them.
    bool whileInactive = false;
};

class RoutineHandle {
public:
    RoutineHandle() = default;
    /// Runs the routine up to its first wait, or to its end if it has none. Afterwards routines are resumed in the
    /// order in which their first steps ended, so one started during another's first step runs before it.
    void Start();
    /// Can be called from anywhere. A routine that kills itself runs on to its next wait and ends there. `onKilled`
    /// runs inside this call. Does nothing if the routine has ended.
    void Kill();
    bool IsRunning() const;
    explicit operator bool() const { return _task != nullptr; }
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class RoutineRunner;
    explicit RoutineHandle(std::shared_ptr<detail::RoutineTask> task) : _task(std::move(task)) {}
    std::shared_ptr<detail::RoutineTask> _task;
};

/// Owner of routines: one for each scope, one for each component that has any. Kills them when it ends.
class RoutineRunner {
public:
    RoutineRunner() = default;
    RoutineRunner(const RoutineRunner&) = delete;
    RoutineRunner& operator=(const RoutineRunner&) = delete;
    ~RoutineRunner() { KillAll(); }

    RoutineHandle PrepareRoutine(RoutineSource routine, RoutineOptions options = {});
    RoutineHandle StartRoutine(RoutineSource routine, RoutineOptions options = {});
    /// Kills in the order of preparation, including routines that haven't started.
    void KillAll();
    size_t Count() const { return _tasks.size(); }

private:
    friend class detail::RoutineTask;
    friend class Component;
    friend class World;
    void KillWhereActiveIsNeeded();
    bool _frozen = false;         // the owner is being destroyed, so nothing is resumed
    Component* _owner = nullptr;  // null for a scope's runner, which doesn't depend on an active object
    std::string _origin;          // for error lines
    std::vector<std::shared_ptr<detail::RoutineTask>> _tasks;
};

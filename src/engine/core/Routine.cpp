/*
 * Drives coroutines that pause on waits and go on in later frames. Starting a task runs its first
 * step at once; if it is still active afterwards, it joins the shared `Running` list, which two
 * frame steps poll, one of them just for end-of-frame waits. Inside a task, `leaf` is the frame to
 * resume next and `wait` is what blocks it; the promise and awaiter hooks change both, and `Run`
 * loops on them. Completion and killing both take the task off its runner before the callback
 * runs.
 */
#include "engine/core/Routine.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

/// One routine with all it awaits. `leaf` is the innermost coroutine: `Run` resumes it from a plain loop, so that a
/// million inner routines in a row need no stack, and one that kills itself is destroyed only once it is off the stack.
class detail::RoutineTask : public std::enable_shared_from_this<RoutineTask> {
public:
    // Completed and Killed are final. Failed can still turn into Killed, which is how `onKilled`
    // gets called after an exception. Prepared can go straight to Killed.
    enum class State : uint8_t { Prepared, Active, Failed, Completed, Killed };

    std::coroutine_handle<> leaf;
    WaitAwaiter* wait = nullptr;

    State GetState() const { return _state; }
    void Prepare(RoutineSource source, RoutineOptions options, RoutineRunner* runner);
    void Start();
    void Kill();
    /// Resumes the routine if its wait is over.
    void Continue();
    bool IsFrozen() const { return _runner && _runner->_frozen; }
    bool NeedsActiveOwner() const { return !_options.whileInactive; }

    template <class T> static std::optional<Wait> Step(RoutineOf<T>& routine);

private:
    bool CanStart() const;
    void Make();
    std::string Origin() const;
    void Run();
    void Leave();

    Routine _root;
    std::function<Routine()> _make;  // keeps a lambda's captures as long as the frame
    RoutineOptions _options;
    RoutineRunner* _runner = nullptr;
    State _state = State::Prepared;
    // True while the routine's body, its maker or its wait condition may be executing. `Kill` then
    // only marks the task and leaves the frame to `Run`, since a running frame must not be
    // destroyed.
    bool _onStack = false;
};

using detail::RoutineTask;
using detail::WaitAwaiter;

static std::vector<std::shared_ptr<RoutineTask>> Running;  // in the order in which their first steps ended
static const EngineReset forgetRoutines([] { Running.clear(); });

int ActiveRoutineCount() {
    return int(std::count_if(Running.begin(), Running.end(),
                             [](const auto& task) { return task->GetState() == RoutineTask::State::Active; }));
}

static void ContinueRoutines(bool endOfFrame) {
    const size_t count = Running.size();  // those started in this pass wait for the next
    bool ended = false;
    // Indexes stay valid when a resumed routine starts another and the vector grows; nothing is
    // erased until the loop is over.
    for (size_t i = 0; i < count; ++i) {
        RoutineTask* const task = Running[i].get();
        if (task->GetState() == RoutineTask::State::Active && task->wait && !task->IsFrozen() &&
            (task->wait->What().GetKind() == Wait::Kind::EndOfFrame) == endOfFrame) {
            const std::shared_ptr<RoutineTask> keep = Running[i];
            task->Continue();
        }
        ended |= Running[i]->GetState() != RoutineTask::State::Active;
    }
    if (ended) std::erase_if(Running, [](const auto& task) { return task->GetState() != RoutineTask::State::Active; });
}
static const FrameStep continueRoutines(Phase::Routines, [] { ContinueRoutines(false); });
static const FrameStep continueAtEndOfFrame(Phase::EndOfFrame, [] { ContinueRoutines(true); });

// ---- coroutine side ----

void detail::PromiseBase::End(PromiseBase& promise) noexcept { promise.task->leaf = promise.parent; }

// Makes the inner frame the next to resume instead of resuming it here. If A awaits B and B awaits
// C, `leaf` goes A, B, C, and `End` hands it back to B, A and finally null.
void detail::PromiseBase::Enter(PromiseBase& outer, std::coroutine_handle<> outerFrame, std::coroutine_handle<> frame) {
    task = outer.task;
    parent = outerFrame;
    task->leaf = frame;
}

WaitAwaiter::WaitAwaiter(Wait wait) : _wait(std::move(wait)), _frame(Time::Frame()), _time(Time::Game()) {
    // `Seconds(0)` is not over at once and still waits for the next frame, while `Frames(0)` goes
    // straight on.
    _overAtOnce = _wait.GetKind() == Wait::Kind::Until ? _wait.IsTrue()
                                                       : _wait.GetKind() == Wait::Kind::Frames && _wait.Amount() <= 0;
}

bool WaitAwaiter::IsOver() noexcept {
    // Only an end-of-frame wait may end in the frame in which it began: `Seconds(0)` begun in
    // frame 10 ends in frame 11.
    if (Time::Frame() == _frame) return _wait.GetKind() == Wait::Kind::EndOfFrame;
    switch (_wait.GetKind()) {
        case Wait::Kind::Frames: return double(Time::Frame() - _frame) >= _wait.Amount();
        // The tolerance absorbs rounding in the time difference: 0.9999995 counts as a full
        // second.
        case Wait::Kind::Seconds: return Time::Game() - _time >= _wait.Amount() - 1e-6;
        case Wait::Kind::Until: try { return _wait.IsTrue();
            } catch (...) {
                _error = std::current_exception();
                return true;
            }
        case Wait::Kind::EndOfFrame: break;
    }
    return true;
}

void WaitAwaiter::Suspend(PromiseBase& promise) noexcept { promise.task->wait = this; }

Wait NextFrame() { return {Wait::Kind::Frames, 1}; }
Wait Frames(int count) { return {Wait::Kind::Frames, double(count)}; }
Wait Seconds(double seconds) { return {Wait::Kind::Seconds, seconds}; }
Wait Until(std::function<bool()> condition) { return Wait(std::move(condition)); }
Wait While(std::function<bool()> condition) {
    return Wait([condition = std::move(condition)] { return !condition(); });
}
Wait EndOfFrame() { return {Wait::Kind::EndOfFrame, 0}; }

// ---- task ----

void RoutineTask::Prepare(RoutineSource source, RoutineOptions options, RoutineRunner* runner) {
    _root = std::move(source._routine);
    _make = std::move(source._make);
    _options = std::move(options);
    _runner = runner;
}

// `_runner` must still be set, which holds as long as the task is Prepared. `whileInactive` lifts
// only the check of the object, not the one for a frozen runner.
bool RoutineTask::CanStart() const {
    const Component* const owner = _runner->_owner;
    return !_runner->_frozen && (!owner || _options.whileInactive || owner->Object()->IsActiveInHierarchy());
}

/// "routine at Door.cpp:31 of Door on FrontDoor"
std::string RoutineTask::Origin() const {
    std::string origin = "routine";
    if (_root._frame) {
        const std::source_location& function = _root._frame.promise().function;
        const std::string_view file = function.file_name();
        origin += " at " + std::string(file.substr(file.rfind('/') + 1)) + ":" + std::to_string(function.line());
    }
    if (_runner && !_runner->_origin.empty()) origin += " of " + _runner->_origin;
    return origin;
}

void RoutineTask::Start() {
    if (_state != State::Prepared) return;
    const std::shared_ptr<RoutineTask> self = shared_from_this();
    if (!CanStart()) {
        EngineLog::Error("routine of " + _runner->_origin + " not started: its object is inactive or destroyed");
        return Kill();
    }
    _state = State::Active;
    if (_make) Make();
    leaf = _root._frame;
    if (leaf) _root._frame.promise().task = this;
    // Needed even if `Make` threw or the routine was killed in it: the loop is then skipped, and
    // `Run` frees the frame and the function.
    Run();
    if (_state == State::Active) Running.push_back(self);
}

/// The function may throw or kill this routine before it returns a coroutine.
void RoutineTask::Make() {
    _onStack = true;
    try {
        _root = _make();
    } catch (...) {
        EngineLog::Exception(Origin());
        if (_state == State::Active) _state = State::Failed;
    }
    _onStack = false;
}

void RoutineTask::Continue() {
    _onStack = true;  // the condition lives in the coroutine frame and may kill the routine
    const bool isOver = wait->IsOver();
    _onStack = false;
    if (isOver) wait = nullptr;
    if (isOver || _state == State::Killed) Run();
}

void RoutineTask::Run() {
    const std::shared_ptr<RoutineTask> self = shared_from_this();  // the owner may be destroyed during the call
    // Each `resume` returns when the leaf waits, enters an inner routine or ends, and the loop
    // picks up the new `leaf`. A routine that kills itself gets no further than its next
    // suspension.
    _onStack = true;
    while (leaf && !wait && _state == State::Active) leaf.resume();
    _onStack = false;
    if (_state == State::Killed) {  // killed while running; it is off the stack now
        _root = {};
        _make = {};
        return;
    }
    if (leaf) return;
    // `await_resume` rethrows an inner routine's exception into the outer one, so only what no
    // routine caught arrives at the root's promise.
    const std::exception_ptr error = _root._frame ? _root._frame.promise().error : nullptr;
    const std::string origin = error ? Origin() : "";
    // Move assignment swaps, so `_root` is already empty while the old frame is destroyed, and a
    // local's destructor can call `Kill` without destroying the frame twice.
    _root = {};
    _make = {};
    if (_state != State::Active) return;  // a local's destructor killed it
    if (error) {
        _state = State::Failed;  // stays listed, and is killed with its owner
        try {
            std::rethrow_exception(error);
        } catch (...) {
            EngineLog::Exception(origin);
        }
        return;
    }
    _state = State::Completed;
    Leave();
    // Moved out and cleared, so that a handle kept after the end doesn't hold on to the captures
    // of either callback.
    const auto completed = std::move(_options.onCompleted);
    _options = {};
    if (completed) Guarded(completed);
}

void RoutineTask::Kill() {
    if (_state == State::Completed || _state == State::Killed) return;
    const std::shared_ptr<RoutineTask> self = shared_from_this();
    _state = State::Killed;
    // `KillAll` loops until the runner is empty, so the task has to be off the list before
    // `onKilled` can call back into the runner.
    Leave();
    if (!_onStack) {
        leaf = {};
        wait = nullptr;
        _root = {};
        _make = {};
    }
    const auto killed = std::move(_options.onKilled);
    _options = {};
    if (killed) Guarded(killed);
}

void RoutineTask::Leave() {
    // The exchange makes a second call do nothing. Callers hold a `self` pointer, because erasing
    // the entry may drop the last other reference.
    RoutineRunner* const runner = std::exchange(_runner, nullptr);
    if (!runner) return;
    auto& tasks = runner->_tasks;
    const auto self = std::find_if(tasks.begin(), tasks.end(), [this](const auto& task) { return task.get() == this; });
    if (self != tasks.end()) tasks.erase(self);
}

// Runs a routine under a private task without a runner and outside `Running`, so no frame step
// polls its waits. An exception is rethrown in the step that ends the routine; later calls return
// nullopt.
template <class T> std::optional<Wait> RoutineTask::Step(RoutineOf<T>& routine) {
    if (routine.IsOver()) return {};
    if (!routine._driver) {
        routine._driver = std::make_shared<RoutineTask>();
        routine._driver->_state = State::Active;
        routine._driver->leaf = routine._frame;
        routine._frame.promise().task = routine._driver.get();
    }
    const std::shared_ptr<RoutineTask> task = routine._driver;
    // Calling again means that the caller regards the last wait as over; `IsOver` is not asked.
    task->wait = nullptr;
    while (task->leaf && !task->wait) task->leaf.resume();
    if (task->wait) return task->wait->What();
    if (routine._frame.promise().error) std::rethrow_exception(routine._frame.promise().error);
    return {};
}
template <class T> std::optional<Wait> RoutineOf<T>::Step() { return RoutineTask::Step(*this); }
template std::optional<Wait> RoutineOf<void>::Step();

// ---- handles and owners ----

void RoutineHandle::Start() {
    if (_task) _task->Start();
}
void RoutineHandle::Kill() {
    if (_task) _task->Kill();
}
bool RoutineHandle::IsRunning() const { return _task && _task->GetState() == RoutineTask::State::Active; }

RoutineHandle RoutineRunner::PrepareRoutine(RoutineSource routine, RoutineOptions options) {
    auto task = std::make_shared<RoutineTask>();
    task->Prepare(std::move(routine), std::move(options), this);
    _tasks.push_back(task);
    return RoutineHandle(std::move(task));
}

RoutineHandle RoutineRunner::StartRoutine(RoutineSource routine, RoutineOptions options) {
    RoutineHandle handle = PrepareRoutine(std::move(routine), std::move(options));
    handle.Start();
    return handle;
}

void RoutineRunner::KillAll() {
    // The list is read anew each time, because `onKilled` may kill or prepare others; those
    // prepared here are killed too.
    while (!_tasks.empty()) {
        const auto task = _tasks.front();
        task->Kill();
    }
}

void RoutineRunner::KillWhereActiveIsNeeded() {
    // Prepared routines are left alone, since `Start` checks the object itself. Failed ones are
    // killed, which calls their `onKilled`.
    const auto tasks = _tasks;  // a kill callback may prepare others
    for (const auto& task : tasks)
        if (task->NeedsActiveOwner() && task->GetState() != RoutineTask::State::Prepared) task->Kill();
}

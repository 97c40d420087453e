#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Routine.h"

class BaseServiceScope;

/// A routine that belongs to a service scope and is killed with it. Exactly one of its two callbacks runs.
class Task {
public:
    /// With `autoStart` the first step runs inside the call: a routine without a wait has ended when it returns.
    static std::shared_ptr<Task> Create(RoutineSource routine, BaseServiceScope& scope, bool autoStart = true,
                                        std::function<void()> onCompleted = {}, std::function<void()> onKill = {});
    explicit Task(RoutineHandle routine) : _routine(std::move(routine)) {}

    void Start() { _routine.Start(); }
    /// Kills it; does nothing when it has ended.
    void Destroy() { _routine.Kill(); }
    bool IsRunning() const { return _routine.IsRunning(); }

private:
    RoutineHandle _routine;
};

/// Drives the tasks of one scope.
using TaskRunner = RoutineRunner;

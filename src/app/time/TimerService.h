#pragma once

#include "app/scopes/ServiceScope.h"

/// Runs named actions at a given second (UTC), in the order of their times. Needs the time service.
class TimerService final : public ApplicationScoped<TimerService> {
public:
    TimerService();

    /// A past time is refused with a warning; the current second is accepted. An id may be registered for several
    /// times.
    void RegisterAction(const std::string& id, int64_t targetTime, std::function<void()> action);
    /// Removes the earliest action with that id.
    void DeregisterAction(const std::string& id);

private:
    void TryTriggerRegisteredActions();

    std::map<std::pair<int64_t, std::string>, std::function<void()>> _registeredTimedActions;
    Subscription _onSecondPass;
};

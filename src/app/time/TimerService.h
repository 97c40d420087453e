#pragma once

#include "app/scopes/ServiceScope.h"

/// Runs named actions at a given second (UTC), in the order of their times. Needs the time service.
class TimerService final : public ApplicationScoped<TimerService> {
public:
    TimerService();

    /// A time that has passed is refused with a warning; now is early enough. One id may wait for several times.
    void RegisterAction(const std::string& id, int64_t targetTime, std::function<void()> action);
    /// The earliest one with that id.
    void DeregisterAction(const std::string& id);

private:
    void TryTriggerRegisteredActions();

    std::map<std::pair<int64_t, std::string>, std::function<void()>> _registeredTimedActions;
    Subscription _onSecondPass;
};

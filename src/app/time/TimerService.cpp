/*
 * Keeps actions in a map sorted by target second and then by id, and runs those that are due
 * whenever the time service reports that a second has passed. Registering and deregistering only
 * change the map. The subscription made in the constructor drives the triggering, and it ends when
 * the scope is destroyed.
 */
#include "app/time/TimerService.h"

#include "app/log/Attempt.h"
#include "app/time/TimeService.h"
#include "engine/util/Format.h"

TimerService::TimerService() {
    _onSecondPass = TimeService::Instance().OnSecondPass.Subscribe([this] { TryTriggerRegisteredActions(); });
    Scope()->RegisterOnDestroy([this] { _onSecondPass.End(); });
}

void TimerService::RegisterAction(const std::string& id, int64_t targetTime, std::function<void()> action) {
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    if (targetTime < now)
        return LogManager::LogWarning(
            LogTag::Timer, Format("Timer did not set, target time is before current time! Target: {0} - Current {1}",
                                  targetTime, now));
    // The key is the time plus the id: the same id at another second makes another entry, while a
    // repeat of both keeps the first action and drops the new one.
    const bool isNew = _registeredTimedActions.try_emplace({targetTime, id}, std::move(action)).second;
    LogManager::LogInfo(LogTag::Timer, isNew ? Format("Timer set for {0}s with id: {1}", targetTime - now, id)
                                             : "Timer already set for action with id: " + id);
}

void TimerService::DeregisterAction(const std::string& id) {
    // The id is only the second part of the key, so the search has to walk the map. It goes in
    // order of time, so the first match is the earliest.
    for (auto entry = _registeredTimedActions.begin(); entry != _registeredTimedActions.end(); ++entry) {
        if (entry->first.second != id) continue;
        _registeredTimedActions.erase(entry);
        return LogManager::LogTrace(LogTag::Timer, "Timer " + id + " searched and removed");
    }
    LogManager::LogTrace(LogTag::Timer, "Timer " + id + " searched to remove but not found ");
}

void TimerService::TryTriggerRegisteredActions() {
    // Looks at the front entry afresh on each turn, so an action may register or deregister others
    // while it runs. One that it registers for the current second still runs in this pass.
    while (!_registeredTimedActions.empty()) {
        if (TimeService::Instance().CurrentTimeInSeconds() < _registeredTimedActions.begin()->first.first) return;
        // Remove it first, so that an action that throws isn't repeated every second and doesn't block the others.
        const auto due = _registeredTimedActions.extract(_registeredTimedActions.begin());
        const std::string& id = due.key().second;
        if (Attempt(LogTag::Timer, "Action with id: " + id, due.mapped()))
            LogManager::LogInfo(LogTag::Timer, "Action with id: " + id + " is invoked.");
    }
}

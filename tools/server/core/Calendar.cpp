#include "server/core/Calendar.h"

namespace StandIn {

void Calendar::ListOnly(const std::vector<EventKind>& kinds) {
    for (auto& [kind, schedule] : _schedules) schedule.isListed = std::ranges::count(kinds, kind) > 0;
}

void Calendar::ListAll() {
    for (auto& [kind, schedule] : _schedules) schedule.isListed = true;
}

ScheduledEvent Calendar::WithId(EventKind kind, int64_t id) const {
    const int64_t period = (*this)[kind].period;
    return {.id = id, .start = id * period, .end = (id + 1) * period};
}

std::vector<ScheduledEvent> Calendar::Listed(EventKind kind, int64_t now) const {
    if (!(*this)[kind].isListed) return {};
    const ScheduledEvent running = Running(kind, now);
    return {running, WithId(kind, running.id + 1)};
}

}  // namespace StandIn

#include "server/core/Calendar.h"

namespace StandIn {

void Calendar::ListOnly(const std::vector<EventKind>& kinds) {
    for (auto& [kind, schedule] : _schedules) schedule.isListed = std::ranges::count(kinds, kind) > 0;
}

void Calendar::ListAll() {
    for (auto& [kind, schedule] : _schedules) schedule.isListed = true;
}

ScheduledEvent Calendar::WithId(EventKind kind, int64_t id) const {
    const Schedule& schedule = (*this)[kind];
    const int64_t start = id * schedule.period - schedule.lead;
    return {.id = id, .start = start, .end = start + schedule.period};
}

ScheduledEvent Calendar::Running(EventKind kind, int64_t now) const {
    const Schedule& schedule = (*this)[kind];
    return WithId(kind, (now + schedule.lead) / schedule.period);
}

std::vector<ScheduledEvent> Calendar::Listed(EventKind kind, int64_t now) const {
    if (!(*this)[kind].isListed) return {};
    const ScheduledEvent running = Running(kind, now);
    return {running, WithId(kind, running.id + 1)};
}

}  // namespace StandIn

#pragma once

#include "events/LiveEvent.h"
#include "events/schedule/ScheduleDao.h"

/// Returns null if the entry's text can't be read; that has been logged.
template <class Entity> std::shared_ptr<Entity> MakeRecord(const LiveEvent::Entry& entry) {
    if constexpr (std::is_constructible_v<Entity, int, int, int>) {
        return std::make_shared<Entity>(entry.id, entry.startTime, entry.endTime);
    } else {
        const auto record = std::make_shared<Entity>(entry.id, entry.startTime, entry.endTime, entry.data);
        if constexpr (requires { record->Data; })
            return record->Data.IsReadable() ? record : nullptr;
        else
            return record->EventData.IsReadable() ? record : nullptr;
    }
}

/// Gives the service the records of all readable entries, if there are any.
template <class Service, class Entity>
void HandOver(const LiveEvent::Entries& entries, Service& service, void (Service::*intake)(const EventList<Entity>&)) {
    EventList<Entity> records;
    for (const LiveEvent::Entry& entry : entries)
        if (auto record = MakeRecord<Entity>(entry)) records.push_back(std::move(record));
    if (!records.empty()) (service.*intake)(records);
}

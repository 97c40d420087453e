#pragma once

#include "data/database/DefaultCachedDao.h"

struct EventVersionEntity final : EntityBase<int64_t> {
    int Version = 0;
    COLUMNS(Version);
};

/// Part of every save that has received an event list. This version stores no rows in it.
class EventVersionDao final : public DefaultCachedDao<EventVersionEntity, int64_t>,
                              public UserDatabaseAccess<EventVersionDao> {
public:
    explicit EventVersionDao(DatabaseService& database)
        : DefaultCachedDao(database, "event_version", "(id INTEGER NOT NULL PRIMARY KEY, version INTEGER NOT NULL);") {}
};

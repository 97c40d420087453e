#pragma once

#include "app/time/TimeService.h"
#include "data/database/DefaultCachedDao.h"
#include "events/EventStates.h"

/// The records of one kind in the backend's list of events.
template <class TEntity> using EventList = std::vector<std::shared_ptr<TEntity>>;

/// How the schedule tables of the seven kinds differ.
struct ScheduleRules {
    const char* endColumn = "finish_time";
    /// Whether an event runs in the very second of its start. Otherwise it is neither running nor upcoming then.
    bool includesStart = false;
};

/// The announced events of one kind. Rows are never deleted; the queries select by time. A new record's `SeenState`
/// must mean "not shown yet".
template <class TEntity> class ScheduleDao : public DefaultCachedDao<TEntity> {
public:
    using Entity = std::shared_ptr<TEntity>;

    ScheduleDao(DatabaseService& database, const char* name, const char* definition, ScheduleRules rules)
        : DefaultCachedDao<TEntity>(database, name, definition), _rules(rules) {}

    /// Returns the running event, or null. Of several, the one that ends last. If they end together, the one that began
    /// first goes on; if their dates are the same, the higher id is the newer entry and replaces the other.
    Entity GetActiveEntry() {
        const int64_t now = Now();
        return this->SelectFirst(Format("WHERE start_time {0} ? AND {1} > ? ORDER BY {1} DESC, start_time, id DESC",
                                        _rules.includesStart ? "<=" : "<", _rules.endColumn),
                                 {now, now});
    }
    /// Returns the events that have not started yet, the earliest first.
    EventList<TEntity> GetUpcomingEntries() { return Select("WHERE start_time > ? ORDER BY start_time ASC", {Now()}); }
    /// Returns the next event, or null.
    Entity GetUpcomingEntry() {
        const EventList<TEntity> upcoming = GetUpcomingEntries();
        return upcoming.empty() ? nullptr : upcoming.front();
    }

    /// Stores the backend's records. Times and data come from the backend; what the player has seen or earned stays.
    void UpdateEntities(const EventList<TEntity>& entities) {
        for (const Entity& entity : entities) {
            ShareParsedData(*entity);
            if (const Entity stored = FindByPrimaryKey(entity->Id)) {
                KeepPlayerColumns(*stored, *entity);
                this->UpdateEntity(entity);
            } else {
                this->InsertEntity(entity);
            }
        }
    }

    Entity FindByPrimaryKey(int id) override {
        const Entity found = DefaultCachedDao<TEntity>::FindByPrimaryKey(id);
        if (found) ShareParsedData(*found);
        return found;
    }

protected:
    virtual void KeepPlayerColumns(const TEntity& stored, TEntity& received) { received.SeenState = stored.SeenState; }
    virtual void ShareParsedData(TEntity& entity) {}

    EventList<TEntity> Select(const std::string& clauses, const DatabaseValues& values = {}) override {
        const EventList<TEntity> found = DefaultCachedDao<TEntity>::Select(clauses, values);
        for (const Entity& entity : found) ShareParsedData(*entity);
        return found;
    }

    void MarkSeen(int id, LogTag tag) {
        const Entity entity = FindByPrimaryKey(id);
        if (!entity) return LogManager::LogError(tag, Format("Event not found with id: {0} to set seen", id));
        entity->SeenState = decltype(entity->SeenState)(IndicatorState::Seen);
        this->UpdateEntity(entity);
    }

private:
    static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }

    const ScheduleRules _rules;
};

/// The schedule of a kind whose events carry a text, in the member `Text`. All records of one event share the parsed
/// form while the text stays the same, so that what was drawn at random while parsing stays too.
template <class TEntity, auto Text> class ScheduleWithDataDao : public ScheduleDao<TEntity> {
public:
    using ScheduleDao<TEntity>::ScheduleDao;

private:
    void ShareParsedData(TEntity& entity) final {
        const auto [known, isNew] = _texts.try_emplace(entity.Id, entity.*Text);
        if (known->second == entity.*Text)
            entity.*Text = known->second;
        else
            known->second = entity.*Text;
    }

    std::map<int, std::remove_reference_t<decltype(std::declval<TEntity>().*Text)>> _texts;
};

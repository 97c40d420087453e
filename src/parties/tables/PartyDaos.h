#pragma once

#include "data/database/DefaultCachedDao.h"
#include "parties/tables/PartyEntities.h"

/// What the four party tables have in common. Writing to a missing row logs an error and changes nothing.
class IPartyTable {
public:
    virtual ~IPartyTable() = default;

    /// Returns null if there is no such row.
    virtual std::shared_ptr<AbstractPartyEntity> FindRow(int id) = 0;
    /// Merges the server's list, whose rows must be of this table's kind.
    virtual void UpdateEntities(const PartyRows& rows) = 0;
    /// Includes upcoming parties and those that ended in the last ten minutes.
    virtual PartyRows GetActiveEntries() = 0;
    /// Returns at most ten.
    virtual PartyRows GetNotSyncedEntries() = 0;
    virtual void SetAsSeen(int id) = 0;
    virtual void SyncSuccessfully(int id) = 0;
};

struct PartyTableRules;

template <class TEntity> class PartyDao : public DefaultCachedDao<TEntity>, public IPartyTable {
public:
    PartyDao(DatabaseService& database, const PartyTableRules& rules);

    std::shared_ptr<AbstractPartyEntity> FindRow(int id) final { return this->FindByPrimaryKey(id); }
    void UpdateEntities(const PartyRows& rows) final;
    PartyRows GetActiveEntries() final;
    PartyRows GetNotSyncedEntries() final;
    void SetAsSeen(int id) final;
    void SyncSuccessfully(int id) final;

protected:
    int GetProgress(int id, int whenMissing);
    /// Also marks the row for synchronisation.
    void SetProgress(int id, int progress);
    void Change(int id, const std::string& errorWhenMissing, const std::function<void(TEntity&)>& change);

private:
    const PartyTableRules& _rules;
};

// A missing row reads as a completed party.

class PuzzlePartyDao final : public PartyDao<PuzzlePartyEntity>, public UserDatabaseAccess<PuzzlePartyDao> {
public:
    explicit PuzzlePartyDao(DatabaseService& database);
    int GetPuzzleState(int id) { return GetProgress(id, -1); }
    void SetState(int id, int state) { SetProgress(id, state); }
};

class CoinPartyDao final : public PartyDao<CoinPartyEntity>, public UserDatabaseAccess<CoinPartyDao> {
public:
    explicit CoinPartyDao(DatabaseService& database);
    void IncreaseTryCount(int id) { SetProgress(id, GetProgress(id, 0) + 1); }
};

class ReflexPartyDao final : public PartyDao<ReflexPartyEntity>, public UserDatabaseAccess<ReflexPartyDao> {
public:
    explicit ReflexPartyDao(DatabaseService& database);
    int GetReflexPartyState(int id) { return GetProgress(id, 1); }
    void SetReflexPartyState(int id, int state) { SetProgress(id, state); }
};

class LabyrinthPartyDao final : public PartyDao<LabyrinthPartyEntity>, public UserDatabaseAccess<LabyrinthPartyDao> {
public:
    static constexpr int NoLabyrinthId = -1;

    explicit LabyrinthPartyDao(DatabaseService& database);
    int GetLastLabyrinthStep(int id);
    void SetLabyrinthStep(int id, int step) { SetProgress(id, step); }
    void SetNeedSync(int id);
};

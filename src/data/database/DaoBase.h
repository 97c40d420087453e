#pragma once

#include "app/log/LogManager.h"
#include "data/database/DatabaseTable.h"
#include "data/database/EntityBase.h"
#include "engine/util/Format.h"

/// Finds and changes the rows of one table as records. A concrete class passes the name and definition of its
/// table to the constructor.
template <class TEntity, class TKey> class DaoBase : public DatabaseTable {
public:
    using DatabaseTable::DatabaseTable;
    using Entity = std::shared_ptr<TEntity>;

    /// Returns null if there is no such row.
    virtual Entity FindByPrimaryKey(TKey id) {
        const auto found = Read("WHERE id=?", {id});
        if (found.empty())
            LogManager::LogInfo(LogTag::Database, Format("There is no entry with id {0} in {1} table.",
                                                         DatabaseValue(id).Text(), GetTableName()));
        if (found.size() > 1)
            LogManager::LogWarning(LogTag::Database, Format("There are multiple entries with id {0} in {1} table.",
                                                            DatabaseValue(id).Text(), GetTableName()));
        return found.empty() ? nullptr : found.front();
    }
    virtual void DeleteByPrimaryKey(TKey id) { DeleteRow(DatabaseValue(id).Integer()); }

    virtual void InsertEntity(const Entity& entity) = 0;
    virtual void UpdateEntity(const Entity& entity) = 0;
    virtual void DeleteEntity(const Entity& entity) = 0;
    virtual void InsertOrUpdateEntity(const Entity& entity) = 0;

    /// Always reads from the database.
    std::vector<Entity> GetAllEntries() { return Read("", {}); }

protected:
    /// Returns the records for the SQL that follows "SELECT ... FROM table".
    virtual std::vector<Entity> Select(const std::string& clauses, const DatabaseValues& values = {}) {
        return Read(clauses, values);
    }
    /// Returns null if no row matches.
    Entity SelectFirst(const std::string& clauses, const DatabaseValues& values = {}) {
        const std::vector<Entity> found = Select(clauses, values);
        return found.empty() ? nullptr : found.front();
    }

private:
    std::vector<Entity> Read(const std::string& clauses, const DatabaseValues& values) {
        return Database.ExecuteEntityQuery<TEntity>(
            "SELECT " + GetSelection() + " FROM " + GetTableName() + " " + clauses, values);
    }
};

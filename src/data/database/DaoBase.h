#pragma once

#include "app/log/LogManager.h"
#include "data/database/DatabaseTable.h"
#include "data/database/EntityBase.h"
#include "engine/util/Format.h"

/// Finds and changes the rows of one table as records. A concrete class names the table, its columns and their values.
template <class TEntity, class TKey> class DaoBase : public DatabaseTable {
public:
    using DatabaseTable::DatabaseTable;
    using Entity = std::shared_ptr<TEntity>;

    /// Returns null if there is no such row.
    virtual Entity FindByPrimaryKey(TKey id) {
        const auto found = this->Database.template ExecuteEntityQuery<TEntity>(
            "SELECT * FROM " + GetTableName() + " WHERE id=?", {id});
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
    std::vector<Entity> GetAllEntries() {
        return this->Database.template ExecuteEntityQuery<TEntity>("SELECT * FROM " + GetTableName());
    }

protected:
    /// Returns the values of all columns, in table order.
    virtual DatabaseValues GetInsertValues(const TEntity& entity) const = 0;
    /// Returns the columns that an update writes.
    virtual ColumnValues GetUpdateValues(const TEntity& entity) const = 0;
};

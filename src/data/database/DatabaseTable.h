#pragma once

#include <utility>

#include "data/database/DatabaseService.h"

/// What every table has, whatever its records are. Made by the `Instance` of its access object (see `DatabaseAccess`).
class DatabaseTable {
public:
    explicit DatabaseTable(DatabaseService& database) : Database(database) {}
    DatabaseTable(const DatabaseTable&) = delete;
    virtual ~DatabaseTable() = default;

    /// Creates a missing table with all its first rows or not at all, and brings an old one up to date. An access
    /// object that reads its table at the start does so after this.
    virtual void PrepareTable();
    virtual void DropTable();
    /// Empties it.
    void DropAndCreateTable();

protected:
    using ColumnValues = std::vector<std::pair<const char*, DatabaseValue>>;

    virtual std::string GetTableName() const = 0;
    /// Runs inside a transaction, so insert the initial rows here.
    virtual void CreateTable() = 0;
    virtual void MigrateTable() {}

    bool DoesTableExist();
    void InsertRow(const DatabaseValues& values);
    void UpdateRow(int64_t id, const ColumnValues& values);
    void DeleteRow(int64_t id);

    DatabaseService& Database;
};

/// Keeps the one access object of a table in the scope of its database. The first `Instance` makes it and prepares its
/// table.
///
///     class InboxDao final : public AutoIncrementDao<InboxEntity>, public UserDatabaseAccess<InboxDao> {
///     public:
///         using AutoIncrementDao::AutoIncrementDao;
template <class T, ServiceScopeEnum Kind> class DatabaseAccess : public Scoped<T, Kind> {
public:
    static T& Instance() {
        if (T* const found = Scoped<T, Kind>::Find()) return *found;
        ServiceScope* const scope = Scoped<T, Kind>::Scope();
        DatabaseService* const database = scope ? scope->GetService<DatabaseService>() : nullptr;
        if (!database) throw NoSuchService(std::string("no open database in ") + EnumName(Kind));
        const auto access = std::make_shared<T>(*database);
        access->PrepareTable();
        return *scope->RegisterService(access);
    }
};
template <class T> using UserDatabaseAccess = DatabaseAccess<T, ServiceScopeEnum::UserDataScope>;
template <class T> using GeneralDatabaseAccess = DatabaseAccess<T, ServiceScopeEnum::GeneralDataScope>;

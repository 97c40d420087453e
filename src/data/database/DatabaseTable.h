#pragma once

#include "data/database/DatabaseService.h"

/// What every table has, whatever its records are. Made by the `Instance` of its access object (see `DatabaseAccess`).
class DatabaseTable {
public:
    /// `definition` is what follows the table's name in its CREATE TABLE statement.
    DatabaseTable(DatabaseService& database, const char* name, const char* definition)
        : Database(database), _name(name), _definition(definition) {}
    DatabaseTable(const DatabaseTable&) = delete;
    virtual ~DatabaseTable() = default;

    /// Creates a missing table with all its first rows or not at all, and brings an old one up to date. An access
    /// object that reads its table at the start does so after this.
    virtual void PrepareTable();
    virtual void DropTable();
    /// Empties it.
    void DropAndCreateTable();

protected:
    const std::string& GetTableName() const { return _name; }
    /// Runs inside a transaction, so insert the initial rows here.
    virtual void CreateTable();
    /// Columns that are still missing afterwards are added with their default values.
    virtual void MigrateTable() {}

    bool DoesTableExist();
    /// Returns the columns that the table has right now, in their order. A newer version of the game may have added
    /// some.
    std::vector<std::string> GetColumnNames();
    /// Returns what a query must select to get our columns in the order of the definition.
    std::string GetSelection() const;
    /// These take the value of every column, the id first.
    void InsertRow(const DatabaseValues& values);
    void UpdateRow(const DatabaseValues& values);
    void DeleteRow(int64_t id);

    DatabaseService& Database;

private:
    bool IsAsDefined();
    DataTable GetDefinedColumns();
    void RestoreColumnNames();
    void AddMissingColumns(const DataTable& defined);

    std::string _name;
    const char* _definition;
    std::vector<std::string> _columnNames;   // in the order of the definition; empty if the table is made by it
    std::string _insertQuery, _updateQuery;  // built on first use
};

/// Keeps the one access object of a table in the scope of its database. The first `Instance` makes it and prepares its
/// table.
///
///     class InboxDao final : public AutoIncrementDao<InboxEntity>, public UserDatabaseAccess<InboxDao> {
///     public:
///         explicit InboxDao(DatabaseService& database) : AutoIncrementDao(database, "inbox", "(id INTEGER ...)") {}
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

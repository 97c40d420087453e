#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <unordered_map>

#include "app/scopes/ServiceScope.h"
#include "data/database/DataTable.h"

struct sqlite3;
struct sqlite3_stmt;

/// Thrown when a statement fails. The connection stays usable, and an active transaction stays active.
class DatabaseError : public std::runtime_error {
public:
    explicit DatabaseError(const std::string& message, int code = 0) : std::runtime_error(message), Code(code) {}
    const int Code;  // SQLite's result code, or 0 if the error didn't come from SQLite
};

/// The current row of a query, by column index. Reading NULL as a value throws.
class DataRecord {
public:
    explicit DataRecord(sqlite3_stmt* statement) : _statement(statement) {}
    bool IsNull(int column) const;
    int Integer(int column) const { return int(Long(column)); }  // its low 32 bits
    int64_t Long(int column) const;
    double Number(int column) const;
    std::string Text(int column) const;
    DatabaseValue Value(int column) const;  // may be NULL

private:
    sqlite3_stmt* _statement;
};

/// One open database file. Lives in the scope of that file, and owns every statement that ever ran on it: SQLite keeps
/// a file open as long as one of them exists. After `Destroy` every call throws.
class DatabaseService final : public IService {
public:
    /// Throws if the file can't be opened. Check `IsDamaged` first.
    DatabaseService(const std::string& path, std::string name);
    ~DatabaseService() override { Destroy(); }

    const std::string Name;  // of the file: "gd", "ud4711"

    void ExecuteUpdate(const std::string& query, const DatabaseValues& values = {});
    /// Returns the first value of the first row. Throws if there is no row.
    DatabaseValue ExecuteObjectQuery(const std::string& query, const DatabaseValues& values = {});
    DataTable ExecuteSimpleQuery(const std::string& query, const DatabaseValues& values = {});
    /// A record for each row, read by its `SetDataFromRecord`.
    template <class T>
    std::vector<std::shared_ptr<T>> ExecuteEntityQuery(const std::string& query, const DatabaseValues& values = {}) {
        std::vector<std::shared_ptr<T>> records;
        ForEachRow(query, values,
                   [&](const DataRecord& row) { records.emplace_back(std::make_shared<T>())->SetDataFromRecord(row); });
        return records;
    }
    /// Returns the id of the row inserted last.
    int64_t LastInsertId() const;

    /// Transactions don't nest; a misplaced call only warns. Prefer `DatabaseTransaction`, which is exception-safe.
    void BeginTransaction();
    void CommitTransaction();
    void RollbackTransaction();
    bool IsTransactionActive() const { return _isTransactionActive; }

    /// Closes the file. When SQLite refuses, that is logged and `IsOpen` stays true: the file must not be moved then.
    void Destroy() override;
    bool IsOpen() const { return _connection != nullptr; }

    /// Creates a new file without tables.
    static void Create(const std::string& path);
    /// Deletes SQLite's journal files, which would otherwise be applied to the next database of that name.
    static void DeleteCompanions(const std::string& path);
    /// Returns true if the file exists but is not a valid database. Changes nothing.
    static bool IsDamaged(const std::string& path);

private:
    class Run;
    void ForEachRow(const std::string& query, const DatabaseValues& values,
                    const std::function<void(const DataRecord&)>& read);

    sqlite3* _connection = nullptr;
    bool _isTransactionActive = false;
    std::unordered_map<std::string, sqlite3_stmt*> _idleStatements;  // keyed by SQL; a running statement is taken out
};

/// Rolls back its statements unless `Commit` is called. Inside an active transaction it joins that one.
///
///     DatabaseTransaction transaction(database);
///     ...
///     transaction.Commit();
class DatabaseTransaction {
public:
    explicit DatabaseTransaction(DatabaseService& database)
        : _database(database), _isOuter(!database.IsTransactionActive()) {
        if (_isOuter) _database.BeginTransaction();
    }
    DatabaseTransaction(const DatabaseTransaction&) = delete;
    ~DatabaseTransaction();
    void Commit();

private:
    DatabaseService& _database;
    bool _isOuter;
};

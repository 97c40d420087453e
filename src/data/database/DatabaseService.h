#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <unordered_map>

#include "app/scopes/ServiceScope.h"
#include "data/database/DataTable.h"
#include "data/database/DatabaseCopy.h"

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
///
/// A write never fails because of the storage. When the disk is full, or the file read-only or locked, the database
/// goes on in a copy in memory, active transaction included, until `TrySave` has written that copy back.
class DatabaseService final : public IService {
public:
    /// Creates a missing file. Throws if an existing one can't be read. Check `IsDamaged` first.
    DatabaseService(std::string path, std::string name);
    /// Starts with the given content, which replaces that of the file.
    DatabaseService(std::string path, std::string name, DatabaseCopy content);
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

    /// False while the changes exist in memory only.
    bool IsSaved() const { return _isSaved; }
    /// Returns true if the file was deleted or replaced. SQLite doesn't notice, and goes on writing to the old one.
    bool IsFileLost() const;
    /// Writes the copy in memory to the file, if there is such a copy. Makes a lost file anew, but never writes over
    /// somebody else's. Returns false if the latest changes aren't on the disk.
    bool TrySave();
    DatabaseCopy Copy() const { return DatabaseCopy::Of(_connection); }

    /// Closes the file. When SQLite refuses, that is logged and `IsOpen` stays true: the file must not be moved then.
    void Destroy() override;
    bool IsOpen() const { return _connection != nullptr; }

    /// Deletes SQLite's journal files, which would otherwise be applied to the next database of that name.
    static void DeleteCompanions(const std::string& path);
    /// Returns true if the file exists but is not a valid database. Changes nothing.
    static bool IsDamaged(const std::string& path);

private:
    class Run;
    void ForEachRow(const std::string& query, const DatabaseValues& values,
                    const std::function<void(const DataRecord&)>& read);

    void RunToEnd(const std::string& query, const DatabaseValues& values);
    void ContinueInMemory(DatabaseCopy copy, const DatabaseError& reason);
    void LeaveLostFile();
    void OpenFile();
    void KeepLogOnClose() const;
    void SwitchTo(sqlite3* connection);
    void FinalizeStatements();

    /// Tells a file and its write-ahead log from all others that are ever at the same path. Empty if there is none. A
    /// closed save has no log. The time of its last change stands in, and tells whether somebody has played on.
    struct FileIdentity {
        static FileIdentity At(const std::string& path);
        bool operator==(const FileIdentity&) const = default;
        std::string file, log;
    };

    std::string _path;
    // Any file at `_path` that is none of these is somebody else's save.
    FileIdentity _ownFile;
    std::vector<FileIdentity> _lostFiles;  // they hold earlier states of this database, and may come back
    uint64_t _device = 0;                  // of the open file; a disk that comes back may get another number
    bool _isSaved = true;
    bool _isReadable = true;  // false if the disk went away in the middle of a write
    sqlite3* _connection = nullptr;
    std::vector<std::pair<std::string, DatabaseValues>> _transactionUpdates;  // to repeat them on a copy
    bool _isTransactionActive = false;
    std::unordered_map<std::string, sqlite3_stmt*> _idleStatements;  // keyed by SQL; a running statement is taken out
};

/// Rolls back its statements unless `Commit` is called. Inside an active transaction it is a part of that one, which
/// can fail alone.
///
///     DatabaseTransaction transaction(database);
///     ...
///     transaction.Commit();
class DatabaseTransaction {
public:
    explicit DatabaseTransaction(DatabaseService& database);
    DatabaseTransaction(const DatabaseTransaction&) = delete;
    ~DatabaseTransaction();
    void Commit();

private:
    DatabaseService& _database;
    const bool _isOuter;
    bool _isCommitted = false;
};

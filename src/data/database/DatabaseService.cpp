/*
 * Runs SQL on one SQLite file and carries on in memory while its storage fails. Statements and
 * queries pass through a `Run`, which borrows a prepared statement from the idle ones and gives it
 * back. Writes go through `ExecuteUpdate`: on a storage fault it copies the database into memory,
 * replays the open transaction and repeats the failed statement. `TrySave` is the way back, and it
 * compares file identities first so as not to overwrite a file that this object never owned.
 * `_isSaved` tells whether the connection is on the file, `_isReadable` whether the last copy out
 * of it succeeded.
 */
#include "data/database/DatabaseService.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>

#include "app/log/LogManager.h"
#include "engine/platform/Files.h"
#include "engine/util/Format.h"
#include "engine/util/Numbers.h"

// Has to come before any other call on the connection, since that would replace the error text.
// The code is the extended one, which `IsStorageFault` reduces again.
[[noreturn]] static void Fail(sqlite3* connection, const std::string& what) {
    throw DatabaseError(std::string(sqlite3_errmsg(connection)) + ": " + what, sqlite3_extended_errcode(connection));
}

/// Returns null and sets `message` if the file can't be opened.
static sqlite3* Open(const std::string& path, int flags) {
    sqlite3* connection = nullptr;
    if (sqlite3_open_v2(path.c_str(), &connection, flags, nullptr) == SQLITE_OK) return connection;
    // SQLite usually hands out a connection even when opening fails, and it has to be closed too.
    // Closing null does nothing.
    sqlite3_close(connection);
    return nullptr;
}

/// Whether the storage is to blame, and not the statement or the data.
static bool IsStorageFault(const DatabaseError& error) {
    // The low byte of an extended code is the primary one: SQLITE_IOERR_WRITE is 778, and 778 &
    // 0xFF is 10, SQLITE_IOERR.
    switch (error.Code & 0xFF) {
        case SQLITE_BUSY:
        case SQLITE_CANTOPEN:
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_PERM:
        case SQLITE_READONLY: return true;
        default: return false;
    }
}

// ---- values ----

std::string DatabaseValue::Text() const {
    if (const auto* text = std::get_if<std::string>(&_value)) return *text;
    if (const auto* number = std::get_if<double>(&_value)) return NumberText(*number);
    return IsNull() ? std::string() : std::to_string(Integer());
}

void DataTable::AddRow(DatabaseValues values) {
    // Checked before the row is added, so a mismatch leaves the table as it was. If two columns
    // share a name, the row keeps the value of the later one.
    if (values.size() != Columns.size())
        throw std::out_of_range("The number of values in the row must match the number of column");
    DataRow& row = Rows.emplace_back();
    for (size_t i = 0; i < values.size(); ++i) row.Set(Columns[i], std::move(values[i]));
}

// Takes the bytes with their length, so a zero byte inside a text doesn't cut it short. An empty
// blob comes as a null pointer and gives an empty string.
static std::string TextAt(sqlite3_stmt* statement, int column) {
    const void* const bytes = sqlite3_column_blob(statement, column);  // must be read before its size
    return bytes ? std::string(static_cast<const char*>(bytes), size_t(sqlite3_column_bytes(statement, column)))
                 : std::string();
}

static DatabaseValue ValueAt(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_NULL: return {};
        case SQLITE_INTEGER: return int64_t(sqlite3_column_int64(statement, column));
        case SQLITE_FLOAT: return DatabaseValue::Exactly(sqlite3_column_double(statement, column));
        default: return TextAt(statement, column);
    }
}

// SQLite itself would read NULL as 0 or as an empty text without an error. Handing the statement
// back lets the getters below wrap the check around their argument.
static sqlite3_stmt* NotNull(sqlite3_stmt* statement, int column) {
    if (sqlite3_column_type(statement, column) != SQLITE_NULL) return statement;
    const char* const name = sqlite3_column_name(statement, column);
    throw DatabaseError(std::string("no value in column ") + (name ? name : std::to_string(column)));
}

bool DataRecord::IsNull(int column) const { return sqlite3_column_type(_statement, column) == SQLITE_NULL; }
int64_t DataRecord::Long(int column) const { return sqlite3_column_int64(NotNull(_statement, column), column); }
double DataRecord::Number(int column) const { return sqlite3_column_double(NotNull(_statement, column), column); }
std::string DataRecord::Text(int column) const { return TextAt(NotNull(_statement, column), column); }
DatabaseValue DataRecord::Value(int column) const { return ValueAt(_statement, column); }

// ---- statements ----

/// One run of a statement, which is idle again when it ends.
class DatabaseService::Run {
public:
    Run(DatabaseService& database, const std::string& query, const DatabaseValues& values) : Run(database, query) {
        // The delegated constructor has finished here, so a throw from this body still runs the
        // destructor and the statement goes back to the idle ones.
        if (sqlite3_bind_parameter_count(Statement) != int(values.size()))
            throw DatabaseError("wrong number of values: " + query);
        for (int i = 0; i < int(values.size()); ++i) Bind(i + 1, values[size_t(i)]);
    }
    Run(const Run&) = delete;
    ~Run() {
        // The reset ends the statement's hold on the database, even if its rows were not read to
        // the end. If a nested run of the same query has ended first, its statement has the place
        // in the map and this one is finalized.
        sqlite3_reset(Statement);
        sqlite3_clear_bindings(Statement);
        if (!_database._idleStatements.try_emplace(_query, Statement).second) sqlite3_finalize(Statement);
    }

    /// False after the last row.
    bool Step() {
        const int result = sqlite3_step(Statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Fail(_database._connection, _query);
        return result == SQLITE_ROW;
    }

    sqlite3_stmt* Statement = nullptr;

private:
    Run(DatabaseService& database, const std::string& query) : _database(database), _query(query) {
        if (!database._connection) throw DatabaseError("the database " + database.Name + " is closed: " + query);
        // Taken out of the map, not just looked up: a run of the same query inside a `ForEachRow`
        // callback finds nothing there and prepares a second statement, so it can't reset the one
        // in use.
        if (auto idle = database._idleStatements.extract(query))
            Statement = idle.mapped();
        else if (sqlite3_prepare_v3(database._connection, query.data(), int(query.size()), SQLITE_PREPARE_PERSISTENT,
                                    &Statement, nullptr) != SQLITE_OK)
            Fail(database._connection, query);
    }

    void Bind(int place, const DatabaseValue& value) {
        struct Binder {
            sqlite3_stmt* statement;
            int place;
            int operator()(std::monostate) const { return sqlite3_bind_null(statement, place); }
            int operator()(int64_t number) const { return sqlite3_bind_int64(statement, place, number); }
            int operator()(double number) const { return sqlite3_bind_double(statement, place, number); }
            int operator()(const std::string& text) const {
                // SQLITE_TRANSIENT makes SQLite copy the text during the call, so the binding
                // doesn't depend on the life of the value.
                return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
            }
        };
        if (value.Visit(Binder{Statement, place}) != SQLITE_OK) Fail(_database._connection, _query);
    }

    DatabaseService& _database;
    // Only a reference: the string of the caller has to outlive the run.
    const std::string& _query;
};

void DatabaseService::ExecuteUpdate(const std::string& query, const DatabaseValues& values) {
    try {
        RunToEnd(query, values);
    } catch (const DatabaseError& error) {
        // Once the database is in memory, a fault goes straight to the caller, so a statement is
        // repeated at most once.
        if (!_isSaved || !IsStorageFault(error)) throw;
        // What is left of the transaction has to go before the copy. The copy then starts from the
        // last commit, and the replay below doesn't apply the same updates twice.
        if (!sqlite3_get_autocommit(_connection)) RunToEnd("ROLLBACK", {});
        _isReadable = false;  // until the copy is made, which fails if the disk is gone
        ContinueInMemory(Copy(), error);
        // A COMMIT that fails on a full disk gets here with the flag still set. The updates since
        // BEGIN run again in memory, savepoints included, and then the COMMIT itself.
        if (_isTransactionActive) {
            RunToEnd("BEGIN", {});
            for (const auto& [earlierQuery, earlierValues] : _transactionUpdates) RunToEnd(earlierQuery, earlierValues);
        }
        RunToEnd(query, values);
    }
    if (_isTransactionActive) _transactionUpdates.emplace_back(query, values);
}

void DatabaseService::RunToEnd(const std::string& query, const DatabaseValues& values) {
    Run run(*this, query, values);
    while (run.Step()) {
    }  // pragmas return a row
}

// Reads the first column of the first row and ignores the rest. A NULL there is a valid result,
// but a missing row throws.
DatabaseValue DatabaseService::ExecuteObjectQuery(const std::string& query, const DatabaseValues& values) {
    Run run(*this, query, values);
    if (!run.Step()) throw DatabaseError("no row: " + query);
    return ValueAt(run.Statement, 0);
}

DataTable DatabaseService::ExecuteSimpleQuery(const std::string& query, const DatabaseValues& values) {
    Run run(*this, query, values);
    DataTable table;
    const int count = sqlite3_column_count(run.Statement);
    for (int i = 0; i < count; ++i) table.Columns.emplace_back(sqlite3_column_name(run.Statement, i));
    while (run.Step()) {
        DatabaseValues row;
        for (int i = 0; i < count; ++i) row.push_back(ValueAt(run.Statement, i));
        table.AddRow(std::move(row));
    }
    return table;
}

void DatabaseService::ForEachRow(const std::string& query, const DatabaseValues& values,
                                 const std::function<void(const DataRecord&)>& read) {
    // The record reads straight from the running statement, so it is valid only until `read`
    // returns. Values needed later must be copied out of it.
    Run run(*this, query, values);
    while (run.Step()) read(DataRecord(run.Statement));
}

// SQLite keeps this id per connection and the next insert replaces it, so it has to be read right
// after the insert, as `AutoIncrementDao` does.
int64_t DatabaseService::LastInsertId() const { return _connection ? sqlite3_last_insert_rowid(_connection) : 0; }

// ---- transactions ----

void DatabaseService::BeginTransaction() {
    if (_isTransactionActive)
        return LogManager::LogWarning(LogTag::Database, "Transaction can not be created, active transaction exist!");
    // Runs while the flag is still false, so BEGIN itself is not recorded. A replay starts with
    // its own BEGIN, and SQLite refuses a second one inside a transaction.
    ExecuteUpdate("BEGIN");
    _transactionUpdates.clear();
    _isTransactionActive = true;
    LogManager::LogInfo(LogTag::Backend, "Transaction started.");
}

void DatabaseService::CommitTransaction() {
    if (!_isTransactionActive)
        return LogManager::LogWarning(LogTag::Database, "Commit failed, there are no active transactions!");
    // The flag is cleared only after success. If this throws, the transaction still counts as
    // active and can be rolled back.
    ExecuteUpdate("COMMIT");
    _isTransactionActive = false;
    LogManager::LogInfo(LogTag::Backend, "Transaction committed.");
}

void DatabaseService::RollbackTransaction() {
    if (!_isTransactionActive)
        return LogManager::LogWarning(LogTag::Database, "Rollback failed, there are no active transactions!");
    if (!sqlite3_get_autocommit(_connection)) ExecuteUpdate("ROLLBACK");  // a full disk rolls back by itself
    _isTransactionActive = false;
    LogManager::LogInfo(LogTag::Backend, "Transaction rollbacked.");
}

DatabaseTransaction::DatabaseTransaction(DatabaseService& database)
    : _database(database), _isOuter(!database.IsTransactionActive()) {
    // Nested parts all use the same name, which SQLite resolves to the innermost savepoint. They
    // must therefore end in the reverse order of their start, as scopes do.
    _isOuter ? _database.BeginTransaction() : _database.ExecuteUpdate("SAVEPOINT part");
}

DatabaseTransaction::~DatabaseTransaction() {
    // If the transaction has already ended, its savepoints are gone with it and there is nothing
    // to undo.
    if (_isCommitted || !_database.IsTransactionActive()) return;
    try {
        if (_isOuter) {
            _database.RollbackTransaction();
        } else {
            // ROLLBACK TO undoes the changes but leaves the savepoint in place. Without the
            // RELEASE, an enclosing part would find this one under the shared name instead of its
            // own.
            _database.ExecuteUpdate("ROLLBACK TO part");
            _database.ExecuteUpdate("RELEASE part");
        }
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::Database, std::string("Rollback failed: ") + e.what());
    }
}

void DatabaseTransaction::Commit() {
    // Releasing an inner part makes nothing permanent: a rollback of the outer transaction still
    // undoes it. If either statement throws, the destructor rolls back.
    _isOuter ? _database.CommitTransaction() : _database.ExecuteUpdate("RELEASE part");
    _isCommitted = true;
}

// ---- the file ----

using Connection = std::unique_ptr<sqlite3, decltype(&sqlite3_close)>;

static Connection OpenForWriting(const std::string& path) {
    Connection connection(Open(path, SQLITE_OPEN_READWRITE), sqlite3_close);
    if (!connection) throw DatabaseError("can't open " + path, SQLITE_CANTOPEN);
    // What was committed survives the end of the process at any moment, without waiting for the disk each time.
    if (sqlite3_exec(connection.get(), "PRAGMA synchronous=NORMAL; PRAGMA journal_mode=WAL", nullptr, nullptr,
                     nullptr) != SQLITE_OK)
        Fail(connection.get(), path);
    return connection;
}

/// Writes under another name until the file is complete: an unfinished one would pass for a damaged or an empty save.
static void CreateFile(const std::string& path, sqlite3* content) {
    const std::string unfinished = path + ".new";
    Files::CreateFolder(path.substr(0, path.rfind('/')));
    Files::Delete(unfinished);
    DatabaseService::DeleteCompanions(unfinished);
    DatabaseService::DeleteCompanions(path);
    Connection file(Open(unfinished, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE), sqlite3_close);
    if (file && content) DatabaseCopy::Overwrite(file.get(), content);
    // Switching to the write-ahead log also writes the first page when there is no content. The
    // new file thus isn't of size 0, which `IsDamaged` takes for damage.
    const bool isWritten = file && sqlite3_exec(file.get(), "PRAGMA synchronous=OFF; PRAGMA journal_mode=WAL", nullptr,
                                                nullptr, nullptr) == SQLITE_OK;
    // Closing comes first in the condition, so it happens even after a failed write. It also
    // brings the log into the file, which is then complete when it alone is moved to its final
    // name.
    if (sqlite3_close(file.release()) != SQLITE_OK || !isWritten || !Files::Move(unfinished, path))
        throw DatabaseError("no database can be made at " + path, SQLITE_CANTOPEN);
}

// Returns an empty string if there is no such file. The "#" keeps the two kinds apart: a creation
// time of 100 s and 5 ns gives "100.5", file number 42 gives "#42".
static std::string IdentityOf(const std::string& path) {
    struct statx info{};
    if (statx(AT_FDCWD, path.c_str(), 0, STATX_INO | STATX_BTIME, &info) != 0) return "";
    // The time of its creation. File numbers are used again, and some file systems assign them anew at each mount.
    if (info.stx_mask & STATX_BTIME) return Format("{0}.{1}", info.stx_btime.tv_sec, info.stx_btime.tv_nsec);
    return Format("#{0}", info.stx_ino);
}

DatabaseService::FileIdentity DatabaseService::FileIdentity::At(const std::string& path) {
    const std::string file = IdentityOf(path), log = IdentityOf(path + "-wal");
    // Without a log, the file's time of modification takes its place, so a file that was written
    // elsewhere in the meantime compares as different.
    return {file, log.empty() && !file.empty() ? std::to_string(Files::ModifiedUtc(path)) : log};
}

DatabaseService::DatabaseService(std::string path, std::string name) : Name(std::move(name)), _path(std::move(path)) {
    const bool exists = _path == ":memory:" || Files::Exists(_path);
    try {
        if (!exists) CreateFile(_path, nullptr);
        OpenFile();
    } catch (const DatabaseError& error) {
        if (!IsStorageFault(error)) throw;
        // A file that existed must be read: if that fails too, the constructor throws instead of
        // starting with an empty save. Only a file that wasn't there gives an empty database.
        ContinueInMemory(exists ? DatabaseCopy::OfFile(_path) : DatabaseCopy::Empty(), error);
        _ownFile = FileIdentity::At(_path);
    }
}

DatabaseService::DatabaseService(std::string path, std::string name, DatabaseCopy content)
    : Name(std::move(name)),
      _path(std::move(path)),
      _ownFile(FileIdentity::At(_path)),
      _isSaved(false),
      _connection(content.Release()) {
    // A failure here is no error: the content stays in memory and a later call tries again.
    TrySave();
}

void DatabaseService::ContinueInMemory(DatabaseCopy copy, const DatabaseError& reason) {
    // The caller has made the copy before this closes the old connection. If copying throws, the
    // old connection is still in place.
    SwitchTo(copy.Release());
    _isSaved = false;
    _isReadable = true;
    LogManager::LogWarning(LogTag::Database,
                           "The database " + Name + " can't be written and is kept in memory: " + reason.what());
}

static uint64_t DeviceOf(const std::string& path) {
    struct stat info{};
    return stat(path.c_str(), &info) == 0 ? info.st_dev : 0;
}

void DatabaseService::OpenFile() {
    Connection file = OpenForWriting(_path);
    // The file gets the content from memory before the connections are switched, so a throw up to
    // here leaves the one in memory in use. If `_isSaved` is set, the file is only opened again.
    if (!_isSaved) DatabaseCopy::Overwrite(file.get(), _connection);
    SwitchTo(file.release());
    _ownFile = FileIdentity::At(_path);
    _device = DeviceOf(_path);
    _isSaved = _isReadable = true;
}

bool DatabaseService::IsFileLost() const {
    if (!_isSaved || !_connection) return false;
    int hasMoved = 0;
    sqlite3_file_control(_connection, "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    // The device number also notices another disk mounted at the same path. For ":memory:" both
    // numbers are 0, since there is no such path.
    return hasMoved != 0 || DeviceOf(_path) != _device;
}

void DatabaseService::LeaveLostFile() {
    const FileIdentity present = FileIdentity::At(_path);
    try {
        ContinueInMemory(Copy(), DatabaseError("its file was deleted or replaced"));
    } catch (const DatabaseError&) {
        // The copy failed, so only the file can have the data. It is opened again if both its
        // identity and that of its log are unchanged.
        if (present != _ownFile) throw;
        return OpenFile();  // its disk was taken out in the middle of a write, and is back
    }
    // The log of a lost file would be applied to the file in its place. That one may have brought its own.
    if (present.file != _ownFile.file && present.log == _ownFile.log) DeleteCompanions(_path);
}

bool DatabaseService::TrySave() {
    // The connection isn't changed in the middle of a transaction, so the answer is just the
    // present state.
    if (_isTransactionActive || !_connection) return _isSaved;
    try {
        if (!_isReadable || IsFileLost()) LeaveLostFile();
        if (_isSaved) return true;
        const FileIdentity present = FileIdentity::At(_path);
        if (present.file == _ownFile.file) _ownFile = present;  // a failed attempt below may have deleted the log
        // The own file is gone or replaced. Its identity is remembered, so that it can be
        // overwritten with the newer content if it comes back, say with its disk.
        if (present.file != _ownFile.file && !_ownFile.file.empty()) _lostFiles.push_back(std::exchange(_ownFile, {}));
        if (present.file.empty()) {
            CreateFile(_path, _connection);
            _ownFile = FileIdentity::At(_path);
        } else if (present.file != _ownFile.file && std::ranges::count(_lostFiles, present) == 0) {
            return false;
        }
        OpenFile();
    } catch (const DatabaseError&) {
        return false;  // the fault was logged when it began
    }
    LogManager::LogInfo(LogTag::Database, "The database " + Name + " is saved again.");
    return true;
}

void DatabaseService::SwitchTo(sqlite3* connection) {
    // The idle statements belong to the old connection and must not be run on the new one.
    FinalizeStatements();
    KeepLogOnClose();
    // Unlike `sqlite3_close`, this accepts a connection with a statement still running, such as a
    // `ForEachRow` whose callback made the write that failed.
    sqlite3_close_v2(std::exchange(_connection, connection));
}

/// SQLite would otherwise write to a faulty disk once more, and delete the log at that path, whoever it belongs to.
void DatabaseService::KeepLogOnClose() const {
    if (_connection) sqlite3_db_config(_connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
}

void DatabaseService::FinalizeStatements() {
    for (const auto& [query, statement] : _idleStatements) sqlite3_finalize(statement);
    _idleStatements.clear();
}

void DatabaseService::Destroy() {
    if (!_connection) return;
    if (!TrySave()) KeepLogOnClose();
    FinalizeStatements();
    // SQLite refuses to close while a statement is in use. The connection is then kept, and
    // `OpenUserDatabase` throws if it finds the old database still open.
    if (sqlite3_close(_connection) != SQLITE_OK)
        return LogManager::LogError(LogTag::Database,
                                    "The database " + Name + " can't be closed: " + sqlite3_errmsg(_connection));
    _connection = nullptr;
    _isTransactionActive = false;
}

void DatabaseService::DeleteCompanions(const std::string& path) {
    // SQLite would apply a log or journal left under this name to whatever file comes to the path
    // next.
    for (const char* part : {"-wal", "-shm", "-journal"}) Files::Delete(path + part);
}

bool DatabaseService::IsDamaged(const std::string& path) {
    if (Files::Size(path) == 0) return true;
    sqlite3* const connection = Open(path, SQLITE_OPEN_READWRITE);
    // A file that can't be opened is a matter of the storage. Calling it damaged would get it
    // moved aside.
    if (!connection) return false;
    sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);  // leaves the log beside the file

    const auto answers = [connection](const char* query, const char* good) {
        sqlite3_stmt* check = nullptr;
        int result = sqlite3_prepare_v2(connection, query, -1, &check, nullptr);
        if (result == SQLITE_OK) result = sqlite3_step(check);
        // A locked file or an I/O error doesn't mean that the content is damaged.
        const bool isGood = result == SQLITE_ROW
                                ? TextAt(check, 0) == good
                                : result != SQLITE_CORRUPT && result != SQLITE_NOTADB && result != SQLITE_ERROR;
        sqlite3_finalize(check);
        return isGood;
    };
    // SQLite doesn't compare the name of a table with that in its definition. If one of them is damaged, the table can
    // neither be found nor made.
    constexpr int firstVersionWithTableList = 3'037'000;
    // A sound table is named once in each of the two lists, so its group counts 2 and is dropped.
    // If one list says "items" and the other "itemz", two groups of 1 remain and the answer is "2"
    // instead of "0".
    const bool isDamaged =
        !answers("PRAGMA quick_check(1)", "ok") ||
        (sqlite3_libversion_number() >= firstVersionWithTableList &&
         !answers("SELECT count(*) FROM (SELECT name FROM (SELECT name FROM sqlite_master WHERE type='table' UNION ALL "
                  "SELECT name FROM pragma_table_list WHERE schema='main' AND type='table' AND name<>'sqlite_schema') "
                  "GROUP BY name HAVING count(*)<>2)",
                  "0"));
    sqlite3_close(connection);
    return isDamaged;
}

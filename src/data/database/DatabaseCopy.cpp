#include "data/database/DatabaseCopy.h"

#include <sqlite3.h>

#include <set>

#include "app/log/LogManager.h"
#include "data/database/DatabaseService.h"
#include "engine/platform/Files.h"
#include "engine/util/Encoding.h"

static void Check(int result, const std::string& what) {
    if (result != SQLITE_OK) throw DatabaseError(std::string(sqlite3_errstr(result)) + ": " + what, result);
}

void DatabaseCopy::Close::operator()(sqlite3* connection) const { sqlite3_close(connection); }

DatabaseCopy::Connection DatabaseCopy::Open(const std::string& name, int flags, const char* fileSystem) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(name.c_str(), &opened, flags, fileSystem);
    Connection connection(opened);
    Check(result, name);
    return connection;
}

DatabaseCopy DatabaseCopy::Empty() {
    DatabaseCopy copy;
    copy._connection = Open(":memory:", SQLITE_OPEN_READWRITE);
    return copy;
}

DatabaseCopy DatabaseCopy::Of(sqlite3* source) {
    DatabaseCopy copy = Empty();
    Overwrite(copy._connection.get(), source);
    return copy;
}

DatabaseCopy::Connection DatabaseCopy::OpenToRead(const std::string& path) {
    // An ordinary reader creates the log and its index beside the file. One that takes the file as immutable does not,
    // but it would ignore an existing log.
    if (!Files::Exists(path + "-wal"))
        return Open("file:" + PercentEncode(path) + "?immutable=1", SQLITE_OPEN_READONLY | SQLITE_OPEN_URI);

    // In exclusive mode the index is kept in memory. The file system without locks grants that mode to a mere reader.
    Connection file = Open(path, SQLITE_OPEN_READONLY, "unix-none");
    sqlite3_db_config(file.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    Check(sqlite3_exec(file.get(), "PRAGMA locking_mode=EXCLUSIVE", nullptr, nullptr, nullptr), path);
    return file;
}

DatabaseCopy DatabaseCopy::OfFile(const std::string& path) { return Of(OpenToRead(path).get()); }

// ---- out of a damaged file ----

namespace {

/// Ends a prepared statement with its scope.
struct Statement {
    Statement(sqlite3* connection, const std::string& query) {
        Check(sqlite3_prepare_v2(connection, query.c_str(), -1, &handle, nullptr), query);
    }
    Statement(const Statement&) = delete;
    ~Statement() { sqlite3_finalize(handle); }

    /// False after the last row.
    bool Step() {
        const int result = sqlite3_step(handle);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Check(result, sqlite3_sql(handle));
        return result == SQLITE_ROW;
    }
    std::string Text(int column) const {
        const auto* const text = reinterpret_cast<const char*>(sqlite3_column_text(handle, column));
        return text ? text : "";
    }

    sqlite3_stmt* handle = nullptr;
};

void Execute(sqlite3* connection, const std::string& query) {
    Statement statement(connection, query);
    while (statement.Step()) {
    }
}

void CopyTable(sqlite3* target, sqlite3* source, const std::string& name) {
    // A query alone would pass over some of the damage.
    Statement check(source, "PRAGMA quick_check(\"" + name + "\")");
    if (!check.Step() || check.Text(0) != "ok") throw DatabaseError("the table " + name + " is damaged");

    Statement rows(source, "SELECT * FROM \"" + name + "\"");
    const int columns = sqlite3_column_count(rows.handle);
    std::string places = "?";
    for (int i = 1; i < columns; ++i) places += ",?";
    Statement insert(target, "INSERT INTO \"" + name + "\" VALUES(" + places + ")");
    while (rows.Step()) {
        for (int i = 0; i < columns; ++i)
            sqlite3_bind_value(insert.handle, i + 1, sqlite3_column_value(rows.handle, i));
        insert.Step();
        sqlite3_reset(insert.handle);
    }
}

}  // namespace

std::optional<DatabaseCopy> DatabaseCopy::OfDamagedFile(const std::string& path) {
    if (Files::Size(path) <= 0) return {};  // opening an empty file would delete its log
    DatabaseCopy copy = Empty();
    sqlite3* const target = copy._connection.get();
    const auto attempt = [&path](const std::string& what, const std::function<void()>& step) {
        try {
            step();
            return true;
        } catch (const DatabaseError& error) {
            LogManager::LogWarning(LogTag::Database, path + " has lost " + what + ": " + error.what());
            return false;
        }
    };
    std::set<std::string> taken;
    // A damaged entry ends the list of tables. Those behind it are found from the other end.
    for (const char* order : {"", " DESC"}) {
        attempt("a part of its list", [&] {
            const Connection source = OpenToRead(path);
            Execute(source.get(), "PRAGMA writable_schema=ON");  // also opens a file that has lost its end
            Statement entries(source.get(),
                              std::string("SELECT sql FROM sqlite_master WHERE sql NOT NULL ORDER BY rowid") + order);
            while (entries.Step()) {
                const std::string definition = entries.Text(0);
                if (definition.starts_with("CREATE TABLE sqlite_") || taken.contains(definition)) continue;
                Execute(target, "BEGIN");
                const bool isWhole = attempt(definition, [&] {
                    Execute(target, definition);
                    // The name that the list gives to a table may be damaged as well.
                    Statement made(target, "SELECT name, type FROM sqlite_master WHERE name NOT LIKE 'sqlite_%' "
                                           "ORDER BY rowid DESC LIMIT 1");
                    if (made.Step() && made.Text(1) == "table") CopyTable(target, source.get(), made.Text(0));
                });
                Execute(target, isWhole ? "COMMIT" : "ROLLBACK");
                if (isWhole) taken.insert(definition);
            }
        });
    }
    if (taken.empty()) return {};
    return copy;
}

void DatabaseCopy::Overwrite(sqlite3* target, sqlite3* source) {
    sqlite3_backup* const backup = sqlite3_backup_init(target, "main", source, "main");
    const int result = backup ? sqlite3_backup_step(backup, -1) : sqlite3_errcode(target);
    sqlite3_backup_finish(backup);
    if (result != SQLITE_DONE) Check(result == SQLITE_OK ? SQLITE_ERROR : result, "copying a database");
}

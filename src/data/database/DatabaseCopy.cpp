#include "data/database/DatabaseCopy.h"

#include <sqlite3.h>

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

DatabaseCopy DatabaseCopy::OfFile(const std::string& path) {
    // An ordinary reader creates the log and its index beside the file. One that takes the file as immutable does not,
    // but it would ignore an existing log.
    if (!Files::Exists(path + "-wal"))
        return Of(Open("file:" + PercentEncode(path) + "?immutable=1", SQLITE_OPEN_READONLY | SQLITE_OPEN_URI).get());

    // In exclusive mode the index is kept in memory. The file system without locks grants that mode to a mere reader.
    const Connection file = Open(path, SQLITE_OPEN_READONLY, "unix-none");
    sqlite3_db_config(file.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    Check(sqlite3_exec(file.get(), "PRAGMA locking_mode=EXCLUSIVE", nullptr, nullptr, nullptr), path);
    return Of(file.get());
}

void DatabaseCopy::Overwrite(sqlite3* target, sqlite3* source) {
    sqlite3_backup* const backup = sqlite3_backup_init(target, "main", source, "main");
    const int result = backup ? sqlite3_backup_step(backup, -1) : sqlite3_errcode(target);
    sqlite3_backup_finish(backup);
    if (result != SQLITE_DONE) Check(result == SQLITE_OK ? SQLITE_ERROR : result, "copying a database");
}

#pragma once

#include <memory>
#include <optional>
#include <string>

struct sqlite3;

/// A whole database in memory. The functions that make one throw `DatabaseError` if the source can't be read.
class DatabaseCopy {
public:
    static DatabaseCopy Empty();
    static DatabaseCopy Of(sqlite3* source);
    /// Reads the file and its write-ahead log without writing anything, so it works in a read-only folder and on a full
    /// disk.
    static DatabaseCopy OfFile(const std::string& path);
    /// Takes every table of a damaged file that is still whole. Returns nullopt if there is none.
    static std::optional<DatabaseCopy> OfDamagedFile(const std::string& path);

    /// Replaces the content of `target` with that of `source` in one transaction, or throws and leaves it as it was.
    static void Overwrite(sqlite3* target, sqlite3* source);

    /// The caller closes the connection.
    sqlite3* Release() { return _connection.release(); }

private:
    struct Close {
        void operator()(sqlite3* connection) const;
    };
    using Connection = std::unique_ptr<sqlite3, Close>;
    static Connection Open(const std::string& name, int flags, const char* fileSystem = nullptr);
    static Connection OpenToRead(const std::string& path);

    Connection _connection;
};

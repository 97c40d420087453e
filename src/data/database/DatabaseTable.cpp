#include "data/database/DatabaseTable.h"

#include "app/log/LogManager.h"

void DatabaseTable::PrepareTable() {
    if (!DoesTableExist()) {
        DatabaseTransaction transaction(Database);
        CreateTable();
        transaction.Commit();
        LogManager::LogInfo(LogTag::Database, "'" + GetTableName() + "' table created in " + Database.Name);
    }
    MigrateTable();
}

bool DatabaseTable::DoesTableExist() {
    return Database
               .ExecuteObjectQuery("SELECT EXISTS(SELECT 1 FROM sqlite_master WHERE type='table' AND name=?)",
                                   {GetTableName()})
               .Integer() != 0;
}

void DatabaseTable::DropTable() {
    Database.ExecuteUpdate("DROP TABLE IF EXISTS " + GetTableName());
}  // this also resets its id counter

void DatabaseTable::DropAndCreateTable() {
    DatabaseTransaction transaction(Database);
    DropTable();
    LogManager::LogInfo(LogTag::Database, "'" + GetTableName() + "' table dropped from " + Database.Name);
    CreateTable();
    transaction.Commit();
    LogManager::LogInfo(LogTag::Database, "'" + GetTableName() + "' table created in " + Database.Name);
}

void DatabaseTable::InsertRow(const DatabaseValues& values) {
    std::string query = "INSERT INTO " + GetTableName() + " VALUES(?";
    for (size_t i = 1; i < values.size(); ++i) query += ",?";
    Database.ExecuteUpdate(query + ")", values);
}

void DatabaseTable::UpdateRow(int64_t id, const ColumnValues& values) {
    std::string query = "UPDATE " + GetTableName() + " SET ";
    DatabaseValues bound;
    for (const auto& [column, value] : values) {
        // Quoted, since one column is named "from".
        query += (bound.empty() ? "\"" : ",\"") + std::string(column) + "\"=?";
        bound.push_back(value);
    }
    bound.emplace_back(id);
    Database.ExecuteUpdate(query + " WHERE id=?", bound);
}

void DatabaseTable::DeleteRow(int64_t id) {
    Database.ExecuteUpdate("DELETE FROM " + GetTableName() + " WHERE id=?", {id});
}

#include "data/database/DatabaseTable.h"

#include "app/log/LogManager.h"
#include "engine/util/Format.h"

void DatabaseTable::PrepareTable() {
    if (!DoesTableExist()) {
        DatabaseTransaction transaction(Database);
        CreateTable();
        transaction.Commit();
        LogManager::LogInfo(LogTag::Database, "'" + GetTableName() + "' table created in " + Database.Name);
    }
    MigrateTable();
}

void DatabaseTable::CreateTable() { Database.ExecuteUpdate("CREATE TABLE " + _name + " " + _definition); }

std::vector<std::string> DatabaseTable::GetColumnNames() {
    std::vector<std::string> names;
    for (const DataRow& column : Database.ExecuteSimpleQuery("PRAGMA table_info('" + _name + "')").Rows)
        names.push_back(column["name"].Text());
    return names;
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

void DatabaseTable::UpdateRow(const DatabaseValues& values) {
    if (_updateQuery.empty()) {
        const std::vector<std::string> names = GetColumnNames();
        std::string columns;
        for (size_t i = 1; i < values.size(); ++i)  // Quoted, since one column is named "from".

            columns += Format("{0}\"{1}\"=?{2}", i == 1 ? "" : ",", names.at(i), i + 1);
        _updateQuery = "UPDATE " + GetTableName() + " SET " + columns + " WHERE id=?1";
    }
    Database.ExecuteUpdate(_updateQuery, values);
}

void DatabaseTable::DeleteRow(int64_t id) {
    Database.ExecuteUpdate("DELETE FROM " + GetTableName() + " WHERE id=?", {id});
}

/*
 * Brings a table in the database into line with its definition in code, then reads and writes its
 * rows through SQL built from the column names. PrepareTable has to run first: it creates,
 * repairs, migrates or extends the table, and decides whether _columnNames stays empty or holds
 * the defined order. GetSelection, InsertRow and UpdateRow depend on that choice, because values
 * and results are matched to columns by position.
 */
#include "data/database/DatabaseTable.h"

#include "app/log/LogManager.h"
#include "engine/util/Format.h"

static bool Contains(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::count(names, name) > 0;
}

static std::vector<std::string> NamesOf(const DataTable& columns) {
    std::vector<std::string> names;
    for (const DataRow& column : columns.Rows) names.push_back(column["name"].Text());
    return names;
}

void DatabaseTable::PrepareTable() {
    if (!DoesTableExist()) {
        DatabaseTransaction transaction(Database);
        CreateTable();
        transaction.Commit();
        LogManager::LogInfo(LogTag::Database, "'" + GetTableName() + "' table created in " + Database.Name);
    } else if (!IsAsDefined()) {
        RestoreColumnNames();
    }
    // Runs on a table just created too, so an override must cope with one that needs no change.
    // Names are restored before this, so that a migration can rely on them.
    MigrateTable();
    if (IsAsDefined()) return;
    // UpdateRow and DeleteRow find their row by id, so the table is useless without it. Its rows
    // are given up here.
    if (!Contains(GetColumnNames(), "id")) {
        LogManager::LogError(LogTag::Database, "'" + GetTableName() + "' has lost its key, so it starts anew.");
        return DropAndCreateTable();
    }
    const DataTable defined = GetDefinedColumns();
    AddMissingColumns(defined);
    // The real table may have extra columns or another order, so from now on statements list the
    // defined columns by name.
    _columnNames = NamesOf(defined);
}

// Compares the SQL text that SQLite stores, which lacks the closing semicolon; "(id INTEGER); " is
// therefore cut after the bracket. The table must exist, since ExecuteObjectQuery throws without a
// row.
bool DatabaseTable::IsAsDefined() {
    const std::string definition = "CREATE TABLE " + _name + " " + _definition;
    const std::string actual =
        Database.ExecuteObjectQuery("SELECT sql FROM sqlite_master WHERE type='table' AND name=?", {_name}).Text();
    return actual == definition.substr(0, definition.find_last_not_of("; ") + 1);
}

// Lets SQLite parse the definition by making a temporary table from it, instead of taking the text
// apart here.
DataTable DatabaseTable::GetDefinedColumns() {
    Database.ExecuteUpdate(std::string("CREATE TEMP TABLE defined ") + _definition);
    DataTable columns = Database.ExecuteSimpleQuery("PRAGMA table_info('defined')");
    Database.ExecuteUpdate("DROP TABLE temp.defined");
    return columns;
}

/// One damaged letter in a column's name passes SQLite's own check, but every statement that names the column would
/// fail.
void DatabaseTable::RestoreColumnNames() {
    const std::vector<std::string> actual = GetColumnNames(), defined = NamesOf(GetDefinedColumns());
    for (size_t i = 0; i < std::min(actual.size(), defined.size()); ++i) {
        // Renames only if neither name is known on the other side. With id, name defined and id,
        // nbme present, position 1 is renamed; were "name" present elsewhere, the rename would
        // make a duplicate.
        if (Contains(defined, actual[i]) || Contains(actual, defined[i])) continue;
        LogManager::LogWarning(LogTag::Database,
                               Format("Column {0} of '{1}' becomes {2} again.", actual[i], GetTableName(), defined[i]));
        Database.ExecuteUpdate(
            Format("ALTER TABLE {0} RENAME COLUMN \"{1}\" TO \"{2}\"", _name, actual[i], defined[i]));
    }
}

/// Old rows get the default value of a new column. If it has none they get 0 or an empty text, which every record can
/// read.
void DatabaseTable::AddMissingColumns(const DataTable& defined) {
    std::vector<DataRow> missing = defined.Rows;
    std::erase_if(missing, [actual = GetColumnNames()](const DataRow& column) {
        return Contains(actual, column["name"].Text());
    });
    if (missing.empty()) return;

    DatabaseTransaction transaction(Database);
    for (const DataRow& column : missing) {
        const std::string name = column["name"].Text(), type = column["type"].Text();
        // The cast gives 0 for an INTEGER column and '' for a TEXT one, never NULL, which a NOT
        // NULL column would refuse.
        const std::string value =
            column["dflt_value"].IsNull() ? "CAST('' AS " + type + ")" : column["dflt_value"].Text();
        // ALTER TABLE accepts only constants.
        const std::string constant = Database.ExecuteObjectQuery("SELECT quote(" + value + ")").Text();
        Database.ExecuteUpdate(Format("ALTER TABLE {0} ADD COLUMN \"{1}\" {2}{3} DEFAULT {4}", _name, name, type,
                                      column["notnull"].Integer() ? " NOT NULL" : "", constant));
        LogManager::LogInfo(LogTag::Database, Format("Column {0} added to '{1}'.", name, GetTableName()));
    }
    transaction.Commit();
}

void DatabaseTable::CreateTable() { Database.ExecuteUpdate("CREATE TABLE " + _name + " " + _definition); }

std::vector<std::string> DatabaseTable::GetColumnNames() {
    return NamesOf(Database.ExecuteSimpleQuery("PRAGMA table_info('" + _name + "')"));
}

// DataRecord reads by index, so the order matters. The star is enough when the table matches its
// definition.
std::string DatabaseTable::GetSelection() const {
    if (_columnNames.empty()) return "*";
    std::string columns;
    for (const std::string& name : _columnNames) columns += Format("{0}\"{1}\"", columns.empty() ? "" : ",", name);
    return columns;
}

// EXISTS yields a row even for a missing table, so the query doesn't throw.
bool DatabaseTable::DoesTableExist() {
    return Database
               .ExecuteObjectQuery("SELECT EXISTS(SELECT 1 FROM sqlite_master WHERE type='table' AND name=?)",
                                   {GetTableName()})
               .Integer() != 0;
}

void DatabaseTable::DropTable() {
    Database.ExecuteUpdate("DROP TABLE IF EXISTS " + GetTableName());
}  // this also resets its id counter

// If creating fails, the rollback brings the old table and its rows back. DropTable is virtual, so
// a DefaultCachedDao also clears its cache here.
void DatabaseTable::DropAndCreateTable() {
    DatabaseTransaction transaction(Database);
    DropTable();
    LogManager::LogInfo(LogTag::Database, "'" + GetTableName() + "' table dropped from " + Database.Name);
    CreateTable();
    transaction.Commit();
    LogManager::LogInfo(LogTag::Database, "'" + GetTableName() + "' table created in " + Database.Name);
}

// The first call fixes the number of places, so later calls must pass as many values. More values
// than columns throw at names.at.
void DatabaseTable::InsertRow(const DatabaseValues& values) {
    if (_insertQuery.empty()) {
        const std::vector<std::string> names = _columnNames.empty() ? GetColumnNames() : _columnNames;
        std::string columns = names.at(0), places = "?";
        for (size_t i = 1; i < values.size(); ++i) {
            columns += Format(",\"{0}\"", names.at(i));  // quoted, since one column is named "from"
            places += ",?";
        }
        _insertQuery = Format("INSERT INTO {0} ({1}) VALUES({2})", GetTableName(), columns, places);
    }
    Database.ExecuteUpdate(_insertQuery, values);
}

void DatabaseTable::UpdateRow(const DatabaseValues& values) {
    if (_updateQuery.empty()) {
        const std::vector<std::string> names = _columnNames.empty() ? GetColumnNames() : _columnNames;
        std::string columns;
        for (size_t i = 1; i < values.size(); ++i)
            columns += Format("{0}\"{1}\"=?{2}", i == 1 ? "" : ",", names.at(i), i + 1);
        _updateQuery = "UPDATE " + GetTableName() + " SET " + columns + " WHERE id=?1";
    }
    Database.ExecuteUpdate(_updateQuery, values);
}

void DatabaseTable::DeleteRow(int64_t id) {
    Database.ExecuteUpdate("DELETE FROM " + GetTableName() + " WHERE id=?", {id});
}

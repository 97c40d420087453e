#pragma once

#include <map>

#include "data/database/DatabaseValue.h"

/// One row of a plain query: its values by column name. A column that it lacks reads as NULL.
class DataRow {
public:
    DatabaseValue operator[](const std::string& column) const {
        const auto found = _values.find(column);
        return found == _values.end() ? DatabaseValue() : found->second;
    }
    void Set(const std::string& column, DatabaseValue value) { _values[column] = std::move(value); }

private:
    std::map<std::string, DatabaseValue> _values;
};

/// The result of a plain query.
class DataTable {
public:
    std::vector<std::string> Columns;
    std::vector<DataRow> Rows;

    const DataRow& operator[](size_t row) const { return Rows.at(row); }
    /// Throws unless there is exactly one value per column.
    void AddRow(DatabaseValues values);
};

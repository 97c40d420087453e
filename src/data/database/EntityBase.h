#pragma once

#include <optional>

#include "data/database/DatabaseService.h"

/// Lists the members that hold a record's columns, in the table's order and without `Id`, which comes first. This one
/// list serves reading, inserting, updating and printing.
///
/// A member can be an integer, a bool, an enum, a floating-point number, a string, a `std::optional` of these for a
/// column that may be NULL, or a class with `DatabaseValue ToColumn() const` and `void FromColumn(const
/// DatabaseValue&)`.
#define COLUMNS(...)                                                                                                  \
    void SetDataFromRecord(const DataRecord& record) override { detail::ReadColumns(record, this->Id, __VA_ARGS__); } \
    DatabaseValues GetValues() const override { return {this->Id, __VA_ARGS__}; }                                     \
    static_assert(true)

namespace detail {

template <class T> void ReadColumn(const DataRecord& record, int column, T& member) {
    if constexpr (requires { member.FromColumn(DatabaseValue()); })
        member.FromColumn(record.Value(column));
    else if constexpr (std::is_same_v<T, std::string>)
        member = record.Text(column);
    else if constexpr (std::is_same_v<T, bool>)
        member = record.Long(column) == 1;
    else if constexpr (std::is_floating_point_v<T>)
        member = T(record.Number(column));
    else
        member = T(record.Long(column));
}

template <class T> void ReadColumn(const DataRecord& record, int column, std::optional<T>& member) {
    member.reset();
    if (!record.IsNull(column)) ReadColumn(record, column, member.emplace());
}

template <class... T> void ReadColumns(const DataRecord& record, T&... members) {
    int column = 0;
    (ReadColumn(record, column++, members), ...);
}

std::string JoinColumns(const DatabaseValues& values, const char* separator);

}  // namespace detail

/// One row of a table. A derived class lists its columns with `COLUMNS`.
template <class TKey> class EntityBase {
public:
    virtual ~EntityBase() = default;
    TKey Id{};

    virtual void SetDataFromRecord(const DataRecord& record) = 0;
    /// Returns the value of every column in the table's order, the id first.
    virtual DatabaseValues GetValues() const = 0;
    /// Returns one line for logs: "7 | Ann | 5".
    virtual std::string ToString() const { return JoinColumns(" | "); }

protected:
    /// Returns the id, " | " and the other columns with the separator between them.
    std::string JoinColumns(const char* separator) const { return detail::JoinColumns(GetValues(), separator); }
};

/// A row whose id the database assigns. It has no id until it is stored.
class AutoIncrementEntity : public EntityBase<std::optional<int>> {};

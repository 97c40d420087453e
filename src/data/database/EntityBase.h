#pragma once

#include <optional>

#include "data/database/DatabaseService.h"

/// A row of a table as a record. `SetDataFromRecord` fills all of it, in the order of the table's columns.
template <class TKey> class EntityBase {
public:
    virtual ~EntityBase() = default;
    TKey Id{};

    virtual std::string ToString() const = 0;  // one line for logs
    virtual void SetDataFromRecord(const DataRecord& record) = 0;
};

/// A row whose id the database assigns. It has no id until it is stored.
class AutoIncrementEntity : public EntityBase<std::optional<int>> {};

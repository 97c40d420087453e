#pragma once

#include "data/database/AutoIncrementDao.h"

/// A life that was received but not taken yet.
class InboxEntity final : public AutoIncrementEntity {
public:
    InboxEntity() = default;
    InboxEntity(std::string from, int sourceType) : From(std::move(from)), SourceType(sourceType) {}

    std::string From;
    int SourceType = 0;

    COLUMNS(From, SourceType);
    std::string ToString() const override { return JoinColumns(" - "); }
};

class InboxDao final : public AutoIncrementDao<InboxEntity>, public UserDatabaseAccess<InboxDao> {
public:
    explicit InboxDao(DatabaseService& database);

    int GetCount();
    void AddEntity(const std::string& from, int sourceType) {
        InsertEntity(std::make_shared<InboxEntity>(from, sourceType));
    }
};

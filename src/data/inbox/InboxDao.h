#pragma once

#include "data/database/AutoIncrementDao.h"

/// A life that was received but not taken yet.
class InboxEntity final : public AutoIncrementEntity {
public:
    InboxEntity() = default;
    InboxEntity(std::string from, int sourceType) : From(std::move(from)), SourceType(sourceType) {}

    std::string From;
    int SourceType = 0;

    std::string ToString() const override;
    void SetDataFromRecord(const DataRecord& record) override;
};

class InboxDao final : public AutoIncrementDao<InboxEntity>, public UserDatabaseAccess<InboxDao> {
public:
    using AutoIncrementDao::AutoIncrementDao;

    int GetCount();
    void AddEntity(const std::string& from, int sourceType) {
        InsertEntity(std::make_shared<InboxEntity>(from, sourceType));
    }

protected:
    std::string GetTableName() const override { return "inbox"; }
    void CreateTable() override;
    DatabaseValues GetInsertValues(const InboxEntity& entity) const override {
        return {entity.Id, entity.From, entity.SourceType};
    }
    ColumnValues GetUpdateValues(const InboxEntity& entity) const override {
        return {{"from", entity.From}, {"sourceType", entity.SourceType}};
    }
};

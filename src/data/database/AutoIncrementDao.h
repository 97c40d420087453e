#pragma once

#include "data/database/DaoBase.h"

/// A table whose ids the database gives out. Its id column is "id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT".
template <class TEntity> class AutoIncrementDao : public DaoBase<TEntity, std::optional<int>> {
public:
    using DaoBase<TEntity, std::optional<int>>::DaoBase;
    using typename DaoBase<TEntity, std::optional<int>>::Entity;

    /// Assigns the record its id.
    void InsertEntity(const Entity& entity) override {
        this->InsertRow(entity->GetValues());
        entity->Id = int(this->Database.LastInsertId());
    }
    void UpdateEntity(const Entity& entity) override {
        if (!entity->Id) throw std::logic_error("a record without an id can't be updated");
        this->UpdateRow(entity->GetValues());
    }
    void DeleteEntity(const Entity& entity) override {
        if (entity->Id) this->DeleteByPrimaryKey(entity->Id);
    }
    /// Inserts under a new id if the old row no longer exists.
    void InsertOrUpdateEntity(const Entity& entity) override {
        if (entity->Id && this->FindByPrimaryKey(entity->Id)) return this->UpdateEntity(entity);
        entity->Id.reset();
        this->InsertEntity(entity);
    }
};

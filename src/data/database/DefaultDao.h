#pragma once

#include "data/database/DaoBase.h"

/// A table whose ids the game chooses: a type, an event, a party.
template <class TEntity, class TKey = int> class DefaultDao : public DaoBase<TEntity, TKey> {
public:
    using DaoBase<TEntity, TKey>::DaoBase;
    using typename DaoBase<TEntity, TKey>::Entity;

    /// The row must not exist yet.
    void InsertEntity(const Entity& entity) override { this->InsertRow(entity->GetValues()); }
    /// Does not create a missing row.
    void UpdateEntity(const Entity& entity) override { this->UpdateRow(entity->GetValues()); }
    void DeleteEntity(const Entity& entity) override { this->DeleteByPrimaryKey(entity->Id); }
    void InsertOrUpdateEntity(const Entity& entity) override {
        if (this->FindByPrimaryKey(entity->Id))
            this->UpdateEntity(entity);
        else
            this->InsertEntity(entity);
    }
};

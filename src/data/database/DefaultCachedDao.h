#pragma once

#include <map>

#include "data/database/DefaultDao.h"

/// Caches the records that it found or wrote. Callers share these objects, so a changed one must be stored with
/// `UpdateEntity`. Lists and custom queries always read the database.
template <class TEntity, class TKey = int> class DefaultCachedDao : public DefaultDao<TEntity, TKey> {
public:
    using DefaultDao<TEntity, TKey>::DefaultDao;
    using typename DaoBase<TEntity, TKey>::Entity;

    Entity FindByPrimaryKey(TKey id) override {
        if (const auto cached = _entityCache.find(id); cached != _entityCache.end()) return cached->second;
        const Entity found = DefaultDao<TEntity, TKey>::FindByPrimaryKey(id);
        if (found) _entityCache[id] = found;
        return found;
    }
    void DeleteByPrimaryKey(TKey id) override {
        DefaultDao<TEntity, TKey>::DeleteByPrimaryKey(id);
        _entityCache.erase(id);
    }
    void DropTable() override {
        DefaultDao<TEntity, TKey>::DropTable();
        ClearCache();
    }
    void InsertEntity(const Entity& entity) override {
        DefaultDao<TEntity, TKey>::InsertEntity(entity);
        _entityCache[entity->Id] = entity;
    }
    void UpdateEntity(const Entity& entity) override {
        DefaultDao<TEntity, TKey>::UpdateEntity(entity);
        _entityCache[entity->Id] = entity;
    }

    /// Call after a custom query, so that later lookups return the same objects.
    void UpdateCache(const std::vector<Entity>& entities) {
        for (const Entity& entity : entities) _entityCache[entity->Id] = entity;
    }
    void ClearCache() { _entityCache.clear(); }

protected:
    std::vector<Entity> Select(const std::string& clauses, const DatabaseValues& values = {}) override {
        const std::vector<Entity> found = DefaultDao<TEntity, TKey>::Select(clauses, values);
        UpdateCache(found);
        return found;
    }

private:
    std::map<TKey, Entity> _entityCache;
};

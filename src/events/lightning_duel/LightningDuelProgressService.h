#pragma once

#include "app/scopes/ServiceScope.h"

class ItemBase;
class LightningDuelGamePlayProgressAnimation;

/// The magnet score of one attempt at a level: a point for each plain magnet and for each trail, and the board's number
/// of cells for two magnets together. It reaches the duel only if the level is won.
class LightningDuelProgressService final : public LevelSessionScoped<LightningDuelProgressService> {
public:
    int Progress = 0;
    /// The part of it that the duel's record already holds.
    int StoredProgress = 0;

    /// Starts counting.
    void Initialize();
    /// Called by a counter that returns to its pool.
    void RemoveProgressAnimation(uint32_t instanceId) { _animations.erase(instanceId); }
    void Destroy() override;

private:
    void CountOne(const ItemBase& magnet);
    void CountBoard(const ItemBase& combo);
    /// All gains of one item add up in one counter.
    LightningDuelGamePlayProgressAnimation& GetAnimation(const ItemBase& item, Vec2 offset, float delay);

    std::map<uint32_t, Ref<LightningDuelGamePlayProgressAnimation>> _animations;  // by the item's instance id
    std::vector<Subscription> _boardEvents;
};

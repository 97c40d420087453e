#pragma once

#include <set>

#include "app/scopes/ServiceScope.h"

class Cell;
class CubeMatchGroup;
class ItemBase;

/// Counts the marathon's points in one attempt at a level, and shows each gain on the board.
class MarathonEventScoreService final : public LevelSessionScoped<MarathonEventScoreService> {
public:
    static constexpr int CubeRemoveScore = 1, RemainingMoveScore = 2, BoosterOnLevelWonScore = 2;

    /// Nothing is counted before this.
    void Initialize();
    int Score() const { return _score; }
    /// Adds the moves and special items that are left at the win. Read the score right after it: the win sequence
    /// counts them again while it shows them.
    void CalculateSkippedScore();

    void Destroy() override { _subscriptions.clear(); }

private:
    void OnBeforeCubeMatchExecuted(const CubeMatchGroup& group, const Cell& tapped);
    void OnBeforeItemRemoved(const ItemBase& item);
    void OnItemReplaced(const ItemBase& item, int newItemType);
    void Gain(Vec3 position, int amount);

    int _score = 0;
    std::set<uint32_t> _instancesToIgnore;  // cubes that were counted with their group, or turned into something else
    bool _levelWinSequenceStarted = false;
    std::vector<Subscription> _subscriptions;
};

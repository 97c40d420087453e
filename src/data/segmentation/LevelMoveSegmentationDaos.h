#pragma once

#include <map>

#include "data/database/AutoIncrementDao.h"
#include "data/database/DefaultDao.h"

// The two lists that the server sends for move segmentation. Each is replaced as a whole or not at all.

/// Decides whether the segment changes after a win. `Id` is the level's number.
struct LevelMoveSegmentationRuleEntity final : EntityBase<int> {
    int Period = 0;  // how many levels are averaged, ending with this one
    float TryThresholdLow = 0, TryThresholdHigh = 0, EgoThreshold = 0;
    COLUMNS(Period, TryThresholdLow, TryThresholdHigh, EgoThreshold);
};

class LevelMoveSegmentationRuleDao final : public DefaultDao<LevelMoveSegmentationRuleEntity>,
                                           public GeneralDatabaseAccess<LevelMoveSegmentationRuleDao> {
public:
    explicit LevelMoveSegmentationRuleDao(DatabaseService& database);

    Entity GetRuleByLevelNo(int levelNo) { return FindByPrimaryKey(levelNo); }
    /// If a level has several rules, the last one counts.
    void ReplaceAll(const std::vector<Entity>& rules);
};

/// The moves that each segment gains or loses.
struct LevelMoveSegmentationLevelModifyEntity final : AutoIncrementEntity {
    int LevelNo = 0;  // for a threshold: it applies to levels with fewer moves than this
    int EasyOffset = 0, MediumOffset = 0, HardOffset = 0;
    bool IsThreshold = false;
    COLUMNS(LevelNo, EasyOffset, MediumOffset, HardOffset, IsThreshold);
    std::string ToString() const override { return JoinColumns(" - "); }
};

/// Keeps its table in memory, so write it through `ReplaceAll` only.
class LevelMoveSegmentationLevelModifyDao final : public AutoIncrementDao<LevelMoveSegmentationLevelModifyEntity>,
                                                  public GeneralDatabaseAccess<LevelMoveSegmentationLevelModifyDao> {
public:
    explicit LevelMoveSegmentationLevelModifyDao(DatabaseService& database);
    void PrepareTable() override;

    /// Returns the level's own entry, or else the lowest threshold above `moves`, or else the lowest threshold of all.
    /// Returns null if there is none of these.
    Entity FindFor(int levelNo, int moves) const;
    /// If a level or threshold has several entries, the last one counts.
    void ReplaceAll(const std::vector<Entity>& entries);

private:
    void ReadTable();

    std::map<int, Entity> _levels, _thresholds;  // by `LevelNo`
};

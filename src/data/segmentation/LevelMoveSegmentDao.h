/*
 * Declares the per-level statistics row and the table access that reads it, counts it up and
 * returns it for a range of levels.
 */
#pragma once

#include "data/database/AutoIncrementDao.h"

struct LevelMoveSegmentEntity final : AutoIncrementEntity {
    int LevelNo = 0;
    int TryCount = 0;
    int EgoCount = 0;  // purchases of extra moves
    COLUMNS(LevelNo, TryCount, EgoCount);
    std::string ToString() const override { return JoinColumns(" - "); }
};

/// How the player did on each main level; one row per level.
class LevelMoveSegmentDao final : public AutoIncrementDao<LevelMoveSegmentEntity>,
                                  public UserDatabaseAccess<LevelMoveSegmentDao> {
public:
    explicit LevelMoveSegmentDao(DatabaseService& database);

    // Returns null if the level has no row yet.
    Entity FindByLevelNo(int levelNo);
    int GetTryCount(int levelNo);
    void IncrementTryCount(int levelNo);
    void IncrementEgoCount(int levelNo);
    // The upper bound is excluded: 10 and 13 give the rows of levels 10, 11 and 12. Levels without
    // a row are left out, so the result can be shorter than the range.
    std::vector<Entity> GetLevelMoveSegmentBetweenLevels(int64_t inclusiveLowerBound, int64_t upperBound) {
        return Select("WHERE level_no >= ? AND level_no < ?", {inclusiveLowerBound, upperBound});
    }

protected:
    void CreateTable() override;

private:
    void InsertFirstTry(int levelNo, int egoCount);
};

#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "events/achievements/AchievementType.h"

struct AchievementEntity {
    int Count = 0;
};

/// How often the player has earned each achievement.
class AchievementDao final : public UserDataScoped<AchievementDao> {
public:
    /// Never returns null.
    std::shared_ptr<AchievementEntity> GetAchievement(AchievementType type) {
        NOT_BUILT_YET("the table of achievements");
        return std::make_shared<AchievementEntity>();
    }
};

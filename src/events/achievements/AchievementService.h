#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "events/achievements/AchievementType.h"

/// Tracks one kind of achievement.
class AchievementProcessorBase {
public:
    int GetCurrentStage() const { return 0; }
    int GetCurrentProgress() const { return 0; }
};

/// Counts what achievements ask for.
class AchievementService final : public ApplicationScoped<AchievementService> {
public:
    void Initialize() { NOT_BUILT_YET("achievements"); }
    AchievementProcessorBase& GetAchievementProcessor(AchievementType type) { return _processor; }

private:
    AchievementProcessorBase _processor;
};

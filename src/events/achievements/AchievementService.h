#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"
#include "events/achievements/AchievementProcessorBase.h"

/// Owns the processors of the nine achievements, which are earned in the champions league.
class AchievementService final : public ApplicationScoped<AchievementService> {
public:
    /// The round from which achievements are shown.
    static constexpr int UnlockStage = 6;

    /// Raised when achievements were marked as shown without being presented.
    Event<> OnUnseenCountChanged;

    void Initialize();
    AchievementProcessorBase& GetAchievementProcessor(AchievementType type) { return *_processors.at(type); }

    /// Achievements are earned from the first round on, but only shown once this is true.
    bool IsUnlocked();
    int GetAllTimeCount() const;
    int GetUnseenAchievementCount();
    /// Marks all that wait to be presented as shown.
    void ClaimUnclaimedAchievements();

private:
    std::map<AchievementType, std::unique_ptr<AchievementProcessorBase>> _processors;
};

#pragma once

#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"
#include "events/achievements/AchievementType.h"

struct AchievementEntity;

/// Stores the player's achievements and keeps them in step with the server's copies. The higher sync id wins.
class AchievementDataService final : public ApplicationScoped<AchievementDataService> {
public:
    using Record = std::shared_ptr<AchievementEntity>;

    /// Raised whenever an achievement is earned.
    Event<AchievementType> OnAchievementClaimed;

    void Initialize() { UpdateAchievementsFromBackend(); }

    /// Don't keep the record: the player, and with them the table, may change.
    static Record GetAchievement(AchievementType type);
    /// Counts it as earned once more, and tells the server at once.
    void ClaimAchievement(const Record& record);
    /// Stores a change, which travels with the next earned achievement or the home scene's next batch.
    static void UpdateAchievement(const Record& record);
    static void SetAsShown(const Record& record);

    static bool ShouldShowTutorial();
    static void SetTutorialShown(bool shown);

    // ---- the backend ----
    void UpdateAchievementsFromBackend();
    void TrySyncAchievements(CommandList& commands);
    void OnSyncConfirmed(AchievementType type, int sentSyncId);
    void OnServerCopyReceived(const Messages::AchievementMetaData& copy);

private:
    void SyncNotSyncedAchievements();
};

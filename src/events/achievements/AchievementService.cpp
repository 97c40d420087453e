/*
 * Builds one processor per achievement type and sums up what they report. Initialize must run
 * first, because the other methods read the map that it fills.
 */
#include "events/achievements/AchievementService.h"

#include "events/achievements/AchievementProcessors.h"
#include "events/champions_league/ChampionsLeagueEventService.h"

void AchievementService::Initialize() {
    for (const AchievementType type : AllAchievementTypes) _processors[type] = CreateAchievementProcessor(type);
}

bool AchievementService::IsUnlocked() {
    // The second test keeps achievements unlocked when the stage is lower again.
    return ChampionsLeagueEventService::Instance().CurrentStage() >= UnlockStage ||
           GetAchievementProcessor(AchievementType::FirstXRounds).IsEverClaimedEvent();
}

int AchievementService::GetAllTimeCount() const {
    int count = 0;
    for (const auto& [type, processor] : _processors) count += processor->GetCount();
    return count;
}

int AchievementService::GetUnseenAchievementCount() {
    int count = 0;
    // ShouldShowClaim also marks outdated ones as shown, so counting can change records.
    for (const auto& [type, processor] : _processors) count += processor->ShouldShowClaim();
    return count;
}

void AchievementService::ClaimUnclaimedAchievements() {
    for (const auto& [type, processor] : _processors)
        if (processor->ShouldShowClaim()) processor->SetAsShown();
    // Raised even if nothing was marked.
    OnUnseenCountChanged.Raise();
}

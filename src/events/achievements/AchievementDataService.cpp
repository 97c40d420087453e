#include "events/achievements/AchievementDataService.h"

#include "analytics/events/LiveEventEvents.h"
#include "backend/channel/TessarBackendService.h"
#include "data/stores/UserPropertiesDao.h"
#include "events/achievements/AchievementCommands.h"
#include "events/achievements/AchievementDao.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "protocol/events/achievementMetaData.pb.h"

static constexpr const char* TutorialKey = "tutorial_achievement_system_button";

static AchievementDao& Records() { return AchievementDao::Instance(); }
static void Warn(const std::string& line) { LogManager::LogWarning(LogTag::Achievement, line); }

AchievementDataService::Record AchievementDataService::GetAchievement(AchievementType type) {
    return Records().GetAchievement(type);
}

void AchievementDataService::ClaimAchievement(const Record& record) {
    ++record->Count;
    record->ShouldClaim = IndicatorState::Indicate;
    record->UpdateTime = TimeService::Instance().CurrentTimeInSeconds();
    if (record->EarnTime < 1) record->EarnTime = record->UpdateTime;
    UpdateAchievement(record);
    SyncNotSyncedAchievements();
    TessarAnalytics::SendAchievementRewardClaimData(ChampionsLeagueEventService::Instance().CurrentEventId(),
                                                    record->Type());
    OnAchievementClaimed.Raise(record->Type());
}

void AchievementDataService::UpdateAchievement(const Record& record) {
    ++record->SyncId;
    record->Sync = SyncState::NeedSync;
    Records().UpdateEntity(record);
}

void AchievementDataService::SetAsShown(const Record& record) {
    record->ShouldClaim = IndicatorState::Seen;
    Records().UpdateEntity(record);
}

bool AchievementDataService::ShouldShowTutorial() { return UserPropertiesDao::Instance().GetKey(TutorialKey, 0) == 0; }
void AchievementDataService::SetTutorialShown(bool shown) {
    UserPropertiesDao::Instance().SetKey(TutorialKey, shown ? "1" : "0");
}

// ---- the backend ----

void AchievementDataService::UpdateAchievementsFromBackend() {
    TessarBackendService::Instance().Send(std::make_shared<GetAchievementsCommand>());
}

void AchievementDataService::TrySyncAchievements(CommandList& commands) {
    if (auto records = Records().GetNotSyncedEntries(); !records.empty())
        commands.push_back(std::make_shared<SyncAchievementsCommand>(std::move(records)));
}

void AchievementDataService::SyncNotSyncedAchievements() {
    CommandList commands;
    TrySyncAchievements(commands);
    if (!commands.empty()) TessarBackendService::Instance().Send(std::move(commands));
}

void AchievementDataService::OnSyncConfirmed(AchievementType type, int sentSyncId) {
    const Record record = GetAchievement(type);
    if (record->SyncId != sentSyncId) return Warn("Sent achievement data's sync status couldn't be found in response.");
    record->Sync = SyncState::Synced;
    Records().UpdateEntity(record);
}

void AchievementDataService::OnServerCopyReceived(const Messages::AchievementMetaData& copy) {
    const Record record = GetAchievement(AchievementType(copy.type()));
    if (copy.syncid() < record->SyncId)
        return Warn(Format("Achievement {0} in response has lower sync id, discarded", EnumName(record->Type())));
    record->UpdateUsingAchievementMetaData(copy);
    Records().UpdateEntity(record);
}

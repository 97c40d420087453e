#include "events/achievements/AchievementCommands.h"

#include "events/achievements/AchievementDao.h"
#include "events/achievements/AchievementDataService.h"
#include "protocol/events/getAchievementsMessage.pb.h"
#include "protocol/events/getAchievementsResponseMessage.pb.h"
#include "protocol/events/syncAchievementsMessage.pb.h"
#include "protocol/events/syncAchievementsResponseMessage.pb.h"

void GetAchievementsCommand::Apply(const Reply& reply) {
    for (const auto& copy : reply.achievementlist()) AchievementDataService::Instance().OnServerCopyReceived(copy);
}

void SyncAchievementsCommand::Fill(Request& request) const {
    for (const auto& record : _records) {
        // The command may have waited for the login of another player, who must not get these.
        if (record != AchievementDao::Instance().GetAchievement(record->Type())) continue;
        Messages::AchievementMetaData& entry = *request.add_achievementlist();
        entry.set_type(record->Id);
        entry.set_earntime(record->EarnTime);
        entry.set_updatetime(record->UpdateTime);
        entry.set_count(record->Count);
        entry.set_data(record->Data);
        entry.set_syncid(record->SyncId);
        _sentSyncIds[record->Id] = record->SyncId;
    }
}

void SyncAchievementsCommand::Apply(const Reply& reply) {
    for (const auto& state : reply.achievementsyncstates())
        if (const auto sent = _sentSyncIds.find(state.achievementtype()); sent != _sentSyncIds.end())
            AchievementDataService::Instance().OnSyncConfirmed(AchievementType(sent->first), sent->second);
}

#include "events/team_quest/TeamQuestEventDao.h"

TeamQuestEventData::TeamQuestEventData(const Json& json) {
    for (const Json& quest : json["quests"].Items())
        TeamQuestModels.push_back(
            {int(quest["questType"].Integer()), int(quest["target"].Integer()), int(quest["coins"].Integer())});
    for (const Json& chest : json["chests"].Items()) {
        RewardList& rewards = TeamQuestChestModels.emplace_back().Rewards;
        for (const Json& reward : chest["rewards"].Items())
            rewards.push_back(MakeReward(RewardType(reward["rewardType"].Integer()), int(reward["amount"].Integer()),
                                         reward["isUnlimited"].Bool()));
    }
}

const TeamQuestQuestData* TeamQuestEventData::GetQuestModel(TeamQuestQuestType questType) const {
    const auto found = std::ranges::find(TeamQuestModels, int(questType), &TeamQuestQuestData::QuestType);
    return found == TeamQuestModels.end() ? nullptr : &*found;
}

TeamQuestEventDao::TeamQuestEventDao(DatabaseService& database)
    : ScheduleWithDataDao(database, "team_quest_event",
                          "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,finish_time INTEGER NOT NULL,"
                          "event_data TEXT NOT NULL,seen_state INTEGER NOT NULL);",
                          {.includesStart = true}) {}

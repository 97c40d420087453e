/*
 * Reads an event's quests and chests from its JSON and defines the table that stores the events.
 * Rewards that can't be paid are logged and dropped while parsing, so the lists hold only payable
 * ones.
 */
#include "events/team_quest/TeamQuestEventDao.h"

#include "data/inventory/InventoryType.h"

/// A chest that can't be paid could never be opened, and would keep its event from ending.
static bool CanBePaid(const RewardData& reward) {
    return reward.Amount >= 0 &&
           RewardTypeExtensions::ToInventoryId(reward.RewardType, reward.IsUnlimited) != InventoryType::Invalid;
}

TeamQuestEventData::TeamQuestEventData(const Json& json) {
    for (const Json& quest : json["quests"].Items())
        TeamQuestModels.push_back(
            {int(quest["questType"].Integer()), int(quest["target"].Integer()), int(quest["coins"].Integer())});
    for (const Json& chest : json["chests"].Items()) {
        // A chest whose rewards are all dropped stays as an empty entry, so that the chests after
        // it keep their numbers, which are also their bits in the claim state.
        RewardList& rewards = TeamQuestChestModels.emplace_back().Rewards;
        for (const Json& entry : chest["rewards"].Items()) {
            const auto reward = MakeReward(RewardType(entry["rewardType"].Integer()), int(entry["amount"].Integer()),
                                           entry["isUnlimited"].Bool());
            if (CanBePaid(*reward))
                rewards.push_back(reward);
            else
                LogManager::LogError(Tag, Format("A team chest's reward of type {0} is left out.", reward->RewardType));
        }
    }
}

const TeamQuestQuestData* TeamQuestEventData::GetQuestModel(TeamQuestQuestType questType) const {
    // If a type is listed twice, the first one counts. The result points into the vector, so it is
    // valid only while this data lives unchanged.
    const auto found = std::ranges::find(TeamQuestModels, int(questType), &TeamQuestQuestData::QuestType);
    return found == TeamQuestModels.end() ? nullptr : &*found;
}

TeamQuestEventDao::TeamQuestEventDao(DatabaseService& database)
    : ScheduleWithDataDao(database, "team_quest_event",
                          "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,finish_time INTEGER NOT NULL,"
                          "event_data TEXT NOT NULL,seen_state INTEGER NOT NULL);",
                          {.includesStart = true}) {}

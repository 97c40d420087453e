#include <nlohmann/json.hpp>

#include "protocol/events/eventInfoMessage.pb.h"
#include "protocol/events/eventInfoResponseMessage.pb.h"
#include "server/core/Feature.h"

namespace StandIn {

using namespace Messages;
using nlohmann::json;

namespace {

enum RewardType { Coins = 1, Lives, Chest, Hammer, Glove, Dice, Rocket, Bomb, Plane, Choice = 12, DoubleScore };

struct Reward {
    RewardType type;
    int amount = 1;
    bool isUnlimited = false;
    int chestType = 0;
};
Reward Minutes(RewardType type, int minutes) { return {type, minutes, true}; }
Reward ChestOf(int chestType) { return {.type = Chest, .chestType = chestType}; }

json MarathonData() {
    const Reward rewards[] = {{Coins, 100}, Minutes(Lives, 15), {Rocket},          {DoubleScore, 15}, ChestOf(0),
                              {Hammer},     {Choice},           Minutes(Bomb, 15), {Coins, 300},      ChestOf(1),
                              {Dice},       {Lives, 3},         {Coins, 500},      {DoubleScore, 30}, {Plane},
                              {Glove},      ChestOf(2),         {Coins, 2000}};
    json steps;
    for (const Reward& reward : rewards) {
        const int step = int(steps.size()) + 1;
        json entry = {{"reward_type", reward.type}, {"amount", reward.amount}, {"is_unlimited", reward.isUnlimited}};
        if (reward.type == Chest) entry["chest_type"] = reward.chestType;
        steps.push_back({{"step", step}, {"target", 25 * step}, {"reward", entry}});
    }
    return {{"marathon_type", 1}, {"steps", steps}};
}

json LeagueData() {
    json levels;
    for (int level = 961; level <= 980; ++level) levels.push_back({level, 0});
    return {{"start_level", 1000}, {"level_data", levels}};
}

json TeamQuestData() {
    constexpr int quests[][3] = {{4, 300, 50}, {5, 300, 50}, {8, 20, 50},  {7, 10, 75}, {2, 3, 50},
                                 {22, 30, 75}, {21, 3, 100}, {19, 2, 100}, {11, 2, 100}};
    const std::vector<Reward> chests[] = {
        {{Coins, 100}, Minutes(Lives, 15), {Rocket}, {Bomb}},
        {{Coins, 250}, Minutes(Lives, 30), {Hammer}, {Plane}},
        {{Coins, 500}, Minutes(Lives, 60), {Hammer}, {Glove}, {Dice}, Minutes(Rocket, 30)}};
    json data;
    for (const auto& [type, target, coins] : quests)
        data["quests"].push_back({{"questType", type}, {"target", target}, {"coins", coins}});
    for (const auto& chest : chests) {
        json rewards;
        for (const Reward& reward : chest)
            rewards.push_back(
                {{"rewardType", reward.type}, {"amount", reward.amount}, {"isUnlimited", reward.isUnlimited}});
        data["chests"].push_back({{"rewards", rewards}});
    }
    return data;
}

}  // namespace

/// Lists the running and the next event of each kind, and gives the kinds their default data.
class EventListRules final : public Feature {
public:
    explicit EventListRules(Server& owner) : Feature(owner) {
        Calendar& calendar = server.Calendar();
        calendar[EventKind::Marathon].data = MarathonData().dump();
        calendar[EventKind::DuckRace].data = R"({"difficultyTargets":[5,8,12]})";
        calendar[EventKind::ChampionsLeague].data = LeagueData().dump();
        calendar[EventKind::TeamQuest].data = TeamQuestData().dump();
        On(&EventListRules::List);
    }

private:
    void List(Player&, const EventInfoMessage& request, EventInfoResponseMessage& reply) {
        for (const int type : request.events()) {
            if (!server.Calendar().IsLiveEvent(type)) continue;
            for (const ScheduledEvent& event : server.Calendar().Listed(EventKind(type), server.Now())) {
                EventMetaData& entry = *reply.add_events();
                entry.set_id(event.id);
                entry.set_startdate(int(event.start));
                entry.set_enddate(int(event.end));
                entry.set_type(type);
                entry.set_data(server.Calendar()[EventKind(type)].data);
            }
        }
    }
};

REGISTER_FEATURE(EventListRules);

}  // namespace StandIn

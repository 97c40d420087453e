#include "protocol/events/getAchievementsMessage.pb.h"
#include "protocol/events/getAchievementsResponseMessage.pb.h"
#include "protocol/events/syncAchievementsMessage.pb.h"
#include "protocol/events/syncAchievementsResponseMessage.pb.h"
#include "server/core/Persist.h"
#include "server/features/TeamRules.h"

namespace StandIn {
using namespace Messages;

struct AchievementCopy {
    int syncId = 0, count = 0;
    int64_t earnTime = 0, updateTime = 0;
    std::string data = "{}";
};
PERSISTED_FIELDS(AchievementCopy, syncId, count, earnTime, updateTime, data)

/// Keeps a copy of each player's achievements, and makes up how rare they are.
class AchievementRules final : public Feature {
public:
    explicit AchievementRules(Server& owner) : Feature(owner) {
        Persist("achievements", _copies);
        On(&AchievementRules::Get);
        On(&AchievementRules::Sync);
    }

private:
    static constexpr float Percentages[] = {1, 18, 42, 86, 12.5f, 24, 3, 31, 37};  // by type, from 1

    void Get(Player& player, const GetAchievementsMessage&, GetAchievementsResponseMessage& reply) {
        for (int type = 1; type <= int(std::size(Percentages)); ++type) {
            const AchievementCopy& copy = _copies[player.id][type];
            AchievementMetaData& entry = *reply.add_achievementlist();
            entry.set_type(type);
            entry.set_syncid(copy.syncId);
            entry.set_count(copy.count);
            entry.set_earntime(copy.earnTime);
            entry.set_updatetime(copy.updateTime);
            entry.set_data(copy.data);
            entry.set_percentage(Percentages[type - 1]);
        }
    }

    void Sync(Player& player, const SyncAchievementsMessage& request, SyncAchievementsResponseMessage& reply) {
        auto& copies = _copies[player.id];
        for (const AchievementMetaData& entry : request.achievementlist()) {
            AchievementCopy& copy = copies[entry.type()];
            if (entry.syncid() < copy.syncId) continue;
            copy = {entry.syncid(), entry.count(), entry.earntime(), entry.updatetime(), entry.data()};
            AchievementSyncStateData& state = *reply.add_achievementsyncstates();
            state.set_achievementtype(entry.type());
            state.set_sync(true);
        }
        int total = 0;
        for (const auto& [type, copy] : copies) total += copy.count;
        server.Get<TeamRules>().StandingOf(player.id).achievements = total;
    }

    std::map<int64_t, std::map<int, AchievementCopy>> _copies;  // by player, then by type
};
REGISTER_FEATURE(AchievementRules);

}  // namespace StandIn

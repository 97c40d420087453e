#include <algorithm>

#include "protocol/events/getLeaderboardResponseMessage.pb.h"
#include "server/features/TeamRules.h"

namespace StandIn {

using namespace Messages;

/// The three global rankings, over simulated and real players.
class LeaderboardRules final : public Feature {
public:
    explicit LeaderboardRules(Server& owner) : Feature(owner) { On(&LeaderboardRules::Rankings); }

private:
    static constexpr size_t Length = 100;

    void Rankings(Player& caller, const GetLeaderboardMessage&, GetLeaderboardResponseMessage& reply) {
        TeamRules& teams = server.Get<TeamRules>();
        std::vector<int64_t> players;
        for (const Profile& profile : server.Simulated().All()) players.push_back(profile.id);
        for (const auto& [id, player] : server.Players())
            if (id == caller.id || !player.name.empty()) players.push_back(id);

        LeaderboardData& data = *reply.mutable_data();
        for (const int64_t id : Best(players, [&](int64_t id) { return teams.ScoreOf(id); }))
            Describe(id, *data.mutable_userglobal()->add_users());
        for (const int64_t id : Best(players, [&](int64_t id) { return teams.StandingOf(id).achievements; }))
            Describe(id, *data.mutable_achievementglobal()->add_users());

        std::vector<TeamMetaData> allTeams;
        for (const auto& [id, team] : teams.Teams()) teams.Describe(team, allTeams.emplace_back());
        for (const TeamMetaData& team : Best(allTeams, std::mem_fn(&TeamMetaData::score)))
            *data.mutable_teamglobal()->add_teams() = team;
    }

    /// Ties keep their order.
    template <class T, class F> static std::vector<T> Best(const std::vector<T>& items, F scoreOf) {
        std::vector<std::pair<int, size_t>> order;
        for (size_t i = 0; i < items.size(); ++i) order.emplace_back(-scoreOf(items[i]), i);
        std::sort(order.begin(), order.end());
        std::vector<T> best;
        for (size_t i = 0; i < std::min(order.size(), Length); ++i) best.push_back(items[order[i].second]);
        return best;
    }

    void Describe(int64_t id, UserDetailMetaData& user) {
        TeamRules& teams = server.Get<TeamRules>();
        const Profile profile = server.ProfileOf(id);
        const Team* const team = teams.TeamOf(id);
        user.set_userid(id);
        user.set_nickname(profile.name);
        user.set_level(profile.level);
        user.set_clprogress(teams.StandingOf(id).trophies);
        user.set_achievementcount(teams.StandingOf(id).achievements);
        user.set_teambadgeid(team ? team->badgeId : -1);
        if (!team) return;
        user.set_teamid(team->id);
        user.set_teamname(team->name);
    }
};

REGISTER_FEATURE(LeaderboardRules);

}  // namespace StandIn

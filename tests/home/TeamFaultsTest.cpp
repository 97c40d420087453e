#include "backend/FaultTable.h"
#include "home/teams/TeamCommands.h"
#include "server/features/TeamRules.h"

using StandIn::TeamRules;

class TeamFaults : public FaultTable {
protected:
    void SetUp() override {
        Rules().areMatesMuted = true;
        OpenOnline(21);
    }

    TeamRules& Rules() { return server->Get<TeamRules>(); }
    static Messages::TeamMetaData Team() {
        Messages::TeamMetaData team;
        team.set_name("Movie Stars");
        return team;
    }
    /// Makes the player the leader of a new team, on the server only.
    void FoundTeam() {
        Rules().RemoveMember(UserId());
        Backend().Send(std::make_shared<CreateTeamCommand>(Team(), [](auto...) {}));
        WaitForBackend();
    }

    /// Expects one callback per fault: with success if the reply came, else with a connection failure. `prepare` sets
    /// up the server so that it accepts the command.
    template <class TeamCommand> void Run(const std::function<void()>& prepare, auto... arguments) {
        SCOPED_TRACE(typeid(TeamCommand).name());
        std::vector<int> statuses;
        const auto onResponse = [&](int status, const auto&...) { statuses.push_back(status); };
        RunFaults({.make =
                       [&] {
                           if (prepare) prepare();
                           return std::make_shared<TeamCommand>(arguments..., onResponse);
                       },
                   .check =
                       [&](bool, bool isAnswered) {
                           EXPECT_EQ(std::exchange(statuses, {}), std::vector{isAnswered ? 0 : -1});
                       }});
    }
};

TEST_F(TeamFaults, Queries) {
    Run<GetTeamSuggestionCommand>({});
    Run<SearchTeamCommand>({}, "silver");
    Run<GetTeamInfoCommand>({}, TeamRules::OpenTeam);
}

TEST_F(TeamFaults, Membership) {
    const auto leave = [&] { Rules().RemoveMember(UserId()); };
    Run<CreateTeamCommand>(leave, Team());
    Run<JoinTeamCommand>(leave, TeamRules::OpenTeam);
    Run<LeaveTeamCommand>([&] { FoundTeam(); });
}

TEST_F(TeamFaults, LeaderCommands) {
    Run<UpdateTeamCommand>([&] { FoundTeam(); }, Team());
    const int64_t mate = Rules().Teams().at(TeamRules::OpenTeam).members.back();
    const auto recruit = [&] {
        Rules().RemoveMember(mate);
        FoundTeam();
        Rules().AddMember(Rules().TeamOf(UserId())->id, mate);
    };
    Run<KickFromTeamCommand>(recruit, mate);
}

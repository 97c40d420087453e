#pragma once

#include <map>
#include <set>

#include "server/core/Feature.h"

namespace StandIn {

struct Team {
    int64_t id = 0;
    std::string name, text;
    int badgeId = 0;
    int level = 0;  // required
    bool isClosed = false;
    std::vector<int64_t> members;  // the oldest first, who is the leader
    std::set<int64_t> kicked;
    int64_t foundingTime = 0;  // 0 for simulated teams
};

/// What a player contributes to a team and to the rankings, beside the level.
struct Standing {
    int trophies = -1;  // in the champions league; -1 for none
    int achievements = 0;
    int helps = 0;
};

/// Teams and their members. It starts with 30 teams of simulated players.
class TeamRules final : public Feature {
public:
    static constexpr size_t MaxMembers = 50;
    /// The simulated teams that tests rely on. The open one has 12 members and is suggested first; the small one has 5.
    static constexpr int64_t OpenTeam = 1, FullTeam = 2, ClosedTeam = 3, Level500Team = 4, SmallTeam = 5;

    explicit TeamRules(Server& owner);

    /// Set it to keep simulated players from joining, writing, asking and helping.
    bool areMatesMuted = false;

    const std::map<int64_t, Team>& Teams() const { return _teams; }
    /// Returns null if the player is in no team.
    const Team* TeamOf(int64_t userId) const;
    /// Other features store a real player's trophies and achievements here.
    Standing& StandingOf(int64_t userId);
    int ScoreOf(int64_t userId);
    void Describe(const Team& team, Messages::TeamMetaData& metaData);

    /// Adds a player who is in no team, without checking the team's conditions.
    void AddMember(int64_t teamId, int64_t userId);
    /// `kickerId` is 0 if the member leaves. The last one to go deletes the team.
    void RemoveMember(int64_t userId, int64_t kickerId = 0);

    void Advance() override;
    void OnPlayerForgotten(const Player& player) override { RemoveMember(player.id); }

private:
    void SocialInfo(Player&, const Messages::GetSocialInfoMessage&, Messages::GetSocialInfoResponseMessage&);
    void Suggest(Player&, const Messages::GetTeamSuggestionMessage&, Messages::GetTeamSuggestionResponseMessage&);
    void Search(Player&, const Messages::SearchTeamMessage&, Messages::SearchTeamResponseMessage&);
    void Info(Player&, const Messages::GetTeamInfoMessage&, Messages::GetTeamInfoResponseMessage&);
    void Create(Player&, const Messages::CreateTeamMessage&, Messages::CreateTeamResponseMessage&);
    void Update(Player&, const Messages::UpdateTeamMessage&, Messages::UpdateTeamResponseMessage&);
    void Join(Player&, const Messages::JoinTeamMessage&, Messages::JoinTeamResponseMessage&);
    void Leave(Player&, const Messages::LeaveTeamMessage&, Messages::LeaveTeamResponseMessage&);
    void Kick(Player&, const Messages::KickFromTeamMessage&, Messages::KickFromTeamResponseMessage&);

    void MakeSimulatedTeams();
    void Recruit(const Team& team);

    std::map<int64_t, Team> _teams;
    std::map<int64_t, Standing> _standings;
    std::map<int64_t, int64_t> _nextRecruitTimes;  // by team
    int64_t _lastTeamId = 0;
};

/// Whether any member is a real player.
bool HasRealMember(const Team& team);

}  // namespace StandIn

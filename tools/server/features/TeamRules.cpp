#include "server/features/TeamRules.h"

#include <unicode/stsearch.h>
#include <unicode/tblcoll.h>

#include <algorithm>

#include "protocol/core/createTeamMessage.pb.h"
#include "protocol/core/createTeamResponseMessage.pb.h"
#include "protocol/core/getSocialInfoResponseMessage.pb.h"
#include "protocol/core/getTeamInfoMessage.pb.h"
#include "protocol/core/getTeamInfoResponseMessage.pb.h"
#include "protocol/core/getTeamSuggestionResponseMessage.pb.h"
#include "protocol/core/joinTeamMessage.pb.h"
#include "protocol/core/joinTeamResponseMessage.pb.h"
#include "protocol/core/kickFromTeamMessage.pb.h"
#include "protocol/core/kickFromTeamResponseMessage.pb.h"
#include "protocol/core/leaveTeamResponseMessage.pb.h"
#include "protocol/core/searchTeamMessage.pb.h"
#include "protocol/core/searchTeamResponseMessage.pb.h"
#include "protocol/core/updateTeamMessage.pb.h"
#include "protocol/core/updateTeamResponseMessage.pb.h"
#include "server/core/Persist.h"
#include "server/core/TeamChannel.h"
#include "server/features/ChatRules.h"

namespace StandIn {

using namespace Messages;

PERSISTED_FIELDS(Team, id, name, text, badgeId, level, isClosed, members, kicked, foundingTime)
PERSISTED_FIELDS(Standing, trophies, achievements, helps)
REGISTER_FEATURE(TeamRules);

namespace {

constexpr int MaxListed = 20;
constexpr size_t RecruitedSize = 12;
constexpr int64_t RecruitInterval = 60;

constexpr const char* TeamNames[] = {
    "Popcorn Club", "Full House",    "Backstage",    "Silver Screen", "Short Film",    "Red Carpet",
    "Take Two",     "Stunt Doubles", "Night Owls",   "Plot Twisters", "The Extras",    "Box Office",
    "Reel Friends", "Matinée",       "Blockbusters", "Happy Endings", "Cliffhangers",  "Film Buffs",
    "Front Row",    "Yıldızlar",     "Kinofreunde",  "Sequel Squad",  "Spotlight",     "Les Cinéphiles",
    "Cube Cutters", "Drive-In",      "Rough Cut",    "Opening Night", "Sound Stage 9", "It's a Wrap"};
constexpr const char* TeamTexts[] = {"Friendly crew, free lives 🍿", "We play daily and help each other.",
                                     "No pressure, just fun 🎬",     "Active players only, please.",
                                     "Ask for lives, give lives ❤️",  "Lights, camera, action!"};

/// Searches as people type, without regard to case, accents and punctuation: "yildiz" finds "Yıldızlar", and
/// "drive in" finds "Drive-In".
bool IsFound(const std::string& term, const std::string& name) {
    UErrorCode error = U_ZERO_ERROR;
    static icu::RuleBasedCollator letters(u"[alternate shifted] & i << ı", icu::Collator::PRIMARY, error);
    icu::StringSearch search(icu::UnicodeString::fromUTF8(term), icu::UnicodeString::fromUTF8(name), &letters, nullptr,
                             error);
    return search.first(error) != USEARCH_DONE;
}

bool IsOpenTo(const Team& team, const Profile& player) {
    return !team.isClosed && team.members.size() < TeamRules::MaxMembers && player.level >= team.level;
}

void TakeSettings(Team& team, const TeamMetaData& metaData) {
    team.text = metaData.teamtext();
    team.isClosed = metaData.closed() == 1;
    team.level = metaData.level();
}

}  // namespace

bool HasRealMember(const Team& team) { return !std::ranges::all_of(team.members, SimulatedPlayers::IsSimulated); }

TeamRules::TeamRules(Server& owner) : Feature(owner) {
    MakeSimulatedTeams();
    Persist("teams", _teams);
    Persist("standings", _standings);
    Persist("lastTeamId", _lastTeamId);
    On(&TeamRules::SocialInfo);
    On(&TeamRules::Suggest);
    On(&TeamRules::Search);
    On(&TeamRules::Info);
    On(&TeamRules::Create);
    On(&TeamRules::Update);
    On(&TeamRules::Join);
    On(&TeamRules::Leave);
    On(&TeamRules::Kick);
}

void TeamRules::MakeSimulatedTeams() {
    SeededRandom random = server.RandomFor("teams");
    std::vector<Profile> free = server.Simulated().Pick(SimulatedPlayers::Count, random);
    const std::map<int64_t, int> fixedSizes = {{OpenTeam, 12}, {FullTeam, MaxMembers}, {SmallTeam, 5}};
    for (const char* name : TeamNames) {
        const int64_t id = ++_lastTeamId;
        Team& team = _teams[id] = {.id = id,
                                   .name = name,
                                   .text = TeamTexts[size_t(id - 1) % std::size(TeamTexts)],
                                   .badgeId = int(id * 7) % server.BadgeCount(),
                                   .level = id == Level500Team ? 500 : 0,
                                   .isClosed = id == ClosedTeam};
        const size_t size = size_t(fixedSizes.contains(id) ? fixedSizes.at(id) : random.Between(10, 20));
        for (auto player = free.end(); player != free.begin() && team.members.size() < size;) {
            if ((--player)->level < team.level) continue;
            team.members.push_back(player->id);
            player = free.erase(player);
        }
    }
}

// ---- for other features ----

const Team* TeamRules::TeamOf(int64_t userId) const {
    for (const auto& [id, team] : _teams)
        if (std::ranges::count(team.members, userId)) return &team;
    return nullptr;
}

Standing& TeamRules::StandingOf(int64_t userId) {
    const auto [standing, isNew] = _standings.try_emplace(userId);
    if (isNew && SimulatedPlayers::IsSimulated(userId)) {
        SeededRandom random = server.RandomFor("standing", {userId});
        const int level = server.Simulated()[userId].level;
        standing->second = {.achievements = random.Between(0, level / 25), .helps = random.Between(0, 30)};
    }
    return standing->second;
}

int TeamRules::ScoreOf(int64_t userId) {
    return server.ProfileOf(userId).level + std::max(StandingOf(userId).trophies, 0);
}

void TeamRules::Describe(const Team& team, TeamMetaData& metaData) {
    metaData.set_teamid(team.id);
    metaData.set_name(team.name);
    metaData.set_teamtext(team.text);
    metaData.set_badgeid(team.badgeId);
    metaData.set_level(team.level);
    metaData.set_closed(team.isClosed);
    metaData.set_count(int(team.members.size()));
    for (const int64_t member : team.members) {
        metaData.set_helpcount(metaData.helpcount() + StandingOf(member).helps);
        metaData.set_score(metaData.score() + ScoreOf(member));
    }
}

void TeamRules::AddMember(int64_t teamId, int64_t userId) {
    Team& team = _teams.at(teamId);
    team.members.push_back(userId);
    server.Get<ChatRules>().AnnounceJoin(team, userId);
}

void TeamRules::RemoveMember(int64_t userId, int64_t kickerId) {
    const Team* const found = TeamOf(userId);
    if (!found) return;
    Team& team = _teams.at(found->id);
    server.Get<ChatRules>().AnnounceLeave(team, userId, kickerId);
    std::erase(team.members, userId);
    if (kickerId != 0) team.kicked.insert(userId);
    if (team.members.empty()) _teams.erase(int64_t(team.id));
}

// ---- simulated players ----

void TeamRules::Advance() {
    for (const auto& [id, team] : _teams) {
        if (areMatesMuted || team.isClosed || team.members.size() >= RecruitedSize || !HasRealMember(team)) {
            _nextRecruitTimes.erase(id);
            continue;
        }
        int64_t& next = _nextRecruitTimes.try_emplace(id, server.Now() + RecruitInterval).first->second;
        for (size_t size = team.members.size(); next <= server.Now() && size < RecruitedSize; ++size) {
            Recruit(team);
            next += RecruitInterval;
        }
    }
}

void TeamRules::Recruit(const Team& team) {
    SeededRandom random = server.RandomFor("recruits", {team.id});
    for (const Profile& player : server.Simulated().Pick(SimulatedPlayers::Count, random))
        if (IsOpenTo(team, player) && !team.kicked.contains(player.id) && !TeamOf(player.id))
            return AddMember(team.id, player.id);
}

// ---- rows ----

void TeamRules::SocialInfo(Player& player, const GetSocialInfoMessage&, GetSocialInfoResponseMessage& reply) {
    const Team* const team = TeamOf(player.id);
    reply.set_teamid(team ? team->id : 0);
    reply.set_token(server.Channel().IssueToken(player.id, reply.teamid()));
}

void TeamRules::Suggest(Player& player, const GetTeamSuggestionMessage&, GetTeamSuggestionResponseMessage& reply) {
    for (const bool withRealPlayers : {true, false})
        for (const auto& [id, team] : _teams)
            if (reply.teams_size() < MaxListed && HasRealMember(team) == withRealPlayers && !team.isClosed &&
                team.members.size() < MaxMembers)
                Describe(team, *reply.add_teams());
}

void TeamRules::Search(Player&, const SearchTeamMessage& request, SearchTeamResponseMessage& reply) {
    for (const auto& [id, team] : _teams)
        if (reply.teams_size() < MaxListed && IsFound(request.searchterm(), team.name))
            Describe(team, *reply.add_teams());
}

void TeamRules::Info(Player&, const GetTeamInfoMessage& request, GetTeamInfoResponseMessage& reply) {
    if (!_teams.contains(request.teamid())) return reply.set_result(1);
    const Team& team = _teams.at(request.teamid());
    Describe(team, *reply.mutable_teamdata()->mutable_teammetadata());
    for (const int64_t id : team.members) {
        const Profile profile = server.ProfileOf(id);
        TeamMemberData& member = *reply.mutable_teamdata()->add_teammembers();
        member.set_userid(id);
        member.set_nickname(profile.name);
        member.set_rank(id == team.members.front() ? 1 : 0);
        member.set_level(profile.level);
        member.set_helps(StandingOf(id).helps);
        member.set_clprogress(StandingOf(id).trophies);
    }
}

void TeamRules::Create(Player& player, const CreateTeamMessage& request, CreateTeamResponseMessage& reply) {
    const TeamMetaData& metaData = request.teammetadata();
    if (TeamOf(player.id) || metaData.name().empty()) return reply.set_statuscode(1);
    const int64_t id = ++_lastTeamId;
    Team& team =
        _teams[id] = {.id = id, .name = metaData.name(), .badgeId = metaData.badgeid(), .foundingTime = server.Now()};
    TakeSettings(team, metaData);
    AddMember(id, player.id);
    reply.set_teamid(id);
}

void TeamRules::Update(Player& player, const UpdateTeamMessage& request, UpdateTeamResponseMessage& reply) {
    const Team* const team = TeamOf(player.id);
    if (!team || team->members.front() != player.id) return reply.set_statuscode(1);
    TakeSettings(_teams.at(team->id), request.teammetadata());
}

void TeamRules::Join(Player& player, const JoinTeamMessage& request, JoinTeamResponseMessage& reply) {
    const auto team = _teams.find(request.teamid());
    if (TeamOf(player.id)) return reply.set_statuscode(2);
    if (team != _teams.end() && team->second.kicked.contains(player.id)) return reply.set_statuscode(3);
    if (team == _teams.end() || !IsOpenTo(team->second, player)) return reply.set_statuscode(1);
    AddMember(request.teamid(), player.id);
}

void TeamRules::Leave(Player& player, const LeaveTeamMessage&, LeaveTeamResponseMessage&) { RemoveMember(player.id); }

void TeamRules::Kick(Player& player, const KickFromTeamMessage& request, KickFromTeamResponseMessage& reply) {
    const int64_t target = request.targetuserid();
    const Team* const team = TeamOf(player.id);
    if (!team) return reply.set_statuscode(1);
    if (!SimulatedPlayers::IsSimulated(target) && !server.FindPlayer(target)) return reply.set_statuscode(2);
    if (team->members.front() != player.id) return reply.set_statuscode(3);
    if (TeamOf(target) != team) return reply.set_statuscode(4);
    RemoveMember(target, player.id);
}

}  // namespace StandIn

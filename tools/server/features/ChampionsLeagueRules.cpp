#include <cmath>

#include "protocol/events/getChampionsLeagueInfoMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoResponseMessage.pb.h"
#include "protocol/events/joinChampionsLeagueMessage.pb.h"
#include "protocol/events/joinChampionsLeagueResponseMessage.pb.h"
#include "protocol/events/syncChampionsLeagueClaimedMessage.pb.h"
#include "protocol/events/syncChampionsLeagueClaimedResponseMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressResponseMessage.pb.h"
#include "server/core/Persist.h"
#include "server/features/TeamRules.h"

namespace StandIn {
using namespace Messages;

struct LeagueRecord {
    int stage = 1;
    int trophies = 0;
    int64_t updateTime = 0;
    bool isClaimed = false;
};
PERSISTED_FIELDS(LeagueRecord, stage, trophies, updateTime, isClaimed)

/// Each league has one group: 99 simulated players and every real player who has joined.
class ChampionsLeagueRules final : public Feature {
public:
    explicit ChampionsLeagueRules(Server& owner) : Feature(owner) {
        Persist("championsLeague", _groups);
        On(&ChampionsLeagueRules::Info);
        On(&ChampionsLeagueRules::Join);
        On(&ChampionsLeagueRules::SyncProgress);
        On(&ChampionsLeagueRules::Claim);
    }

private:
    using Row = ChampionsLeagueParticipantMeta;
    enum Status { Open, Joined, Claimed, NotFound, AlreadyClaimed = 6 };
    static constexpr int64_t FirstGroupId = int64_t(1) << 22;  // segment 1; the event's id is added
    static constexpr int SimulatedCount = 99, MostTrophiesPerWin = 5;
    /// How many rounds a simulated player tries in a whole league, on average, and how often with success.
    static constexpr double MeanAttempts = 50, WinChance = 0.55;

    void Info(Player& player, const GetChampionsLeagueInfoMessage& request,
              GetChampionsLeagueInfoResponseMessage& reply) {
        const int64_t eventId = request.groupid() == 0 ? RunningId() : request.groupid() % FirstGroupId;
        const LeagueRecord* const record = Find(eventId, player);
        reply.set_status(record ? (record->isClaimed ? Claimed : Joined) : eventId == RunningId() ? Open : NotFound);
        if (record) Describe(eventId, player, request.sendparticipantlist() != 0, *reply.mutable_infometa());
    }

    void Join(Player& player, const JoinChampionsLeagueMessage& request, JoinChampionsLeagueResponseMessage& reply) {
        if (!server.Calendar()[EventKind::ChampionsLeague].isListed) return reply.set_status(NotFound);
        const auto entry = _groups[RunningId()].try_emplace(player.id, LeagueRecord{.updateTime = server.Now()}).first;
        player.lastCLEnteredLevel = request.level();
        server.Get<TeamRules>().StandingOf(player.id).trophies = entry->second.trophies;
        reply.set_status(Joined);
        Describe(RunningId(), player, false, *reply.mutable_infometa());
    }

    void SyncProgress(Player& player, const SyncChampionsLeagueProgressMessage& request,
                      SyncChampionsLeagueProgressResponseMessage& reply) {
        LeagueRecord* const record = Find(request.eventid(), player);
        reply.set_status(record ? Joined : NotFound);
        if (!record || request.progress() <= record->trophies) return;
        record->stage = request.stage();
        record->trophies = request.progress();
        record->updateTime = server.Now();
        server.Get<TeamRules>().StandingOf(player.id).trophies = record->trophies;
    }

    void Claim(Player& player, const SyncChampionsLeagueClaimedMessage& request,
               SyncChampionsLeagueClaimedResponseMessage& reply) {
        LeagueRecord* const record = Find(request.eventid(), player);
        reply.set_status(!record ? NotFound : std::exchange(record->isClaimed, true) ? AlreadyClaimed : Claimed);
        if (!Find(RunningId(), player)) server.Get<TeamRules>().StandingOf(player.id).trophies = -1;
    }

    int64_t RunningId() { return server.Calendar().Running(EventKind::ChampionsLeague, server.Now()).id; }

    LeagueRecord* Find(int64_t eventId, const Player& player) {
        const auto group = _groups.find(eventId);
        if (group == _groups.end()) return nullptr;
        const auto record = group->second.find(player.id);
        return record == group->second.end() ? nullptr : &record->second;
    }

    /// The player's own row is always listed, since the game takes its stage and trophies from there.
    void Describe(int64_t eventId, const Player& player, bool withOthers, ChampionsLeagueInfoMeta& info) {
        const std::vector<Row> rows = Rank(server.Calendar().WithId(EventKind::ChampionsLeague, eventId));
        const auto own = std::ranges::find(rows, player.id, &Row::userid);
        info.set_groupid(FirstGroupId + eventId);
        info.set_rank(int(own - rows.begin()) + 1);
        info.mutable_participants()->Add(withOthers ? rows.begin() : own, withOthers ? rows.end() : own + 1);
    }

    /// Returns the group, best first.
    std::vector<Row> Rank(const ScheduledEvent& event) {
        std::vector<Row> rows;
        SeededRandom random = server.RandomFor("league", {event.id});
        for (const Profile& profile : server.Simulated().Pick(SimulatedCount, random))
            rows.push_back(MakeRow(profile, PlayRounds(event, profile.id)));
        for (const auto& [id, record] : _groups[event.id]) rows.push_back(MakeRow(server.ProfileOf(id), record));
        std::ranges::sort(rows, {},
                          [](const Row& row) { return std::tuple(-row.progress(), row.updatetime(), row.userid()); });
        return rows;
    }

    /// Returns what a simulated player has won so far. Few of them play a lot, and all play evenly until the end.
    LeagueRecord PlayRounds(const ScheduledEvent& event, int64_t playerId) {
        const double elapsed = std::clamp(double(server.Now() - event.start) / double(event.end - event.start), 0., 1.);
        SeededRandom random = server.RandomFor("league rounds", {event.id, playerId});
        const int attempts = int(-std::log(1 - random.Fraction()) * MeanAttempts * elapsed);
        LeagueRecord record{.updateTime = event.start};
        for (int attempt = 0, streak = 0; attempt < attempts; ++attempt) {
            streak = random.Fraction() < WinChance ? streak + 1 : 0;
            record.trophies += std::min(streak, MostTrophiesPerWin);
            if (streak > 0) ++record.stage;
        }
        return record;
    }

    Row MakeRow(const Profile& profile, const LeagueRecord& record) {
        Row row;
        row.set_userid(profile.id);
        row.set_nickname(profile.name);
        row.set_stage(record.stage);
        row.set_progress(record.trophies);
        row.set_updatetime(int(record.updateTime));
        if (const Team* const team = server.Get<TeamRules>().TeamOf(profile.id)) {
            row.set_teamname(team->name);
            row.set_teambadgeid(team->badgeId);
        }
        return row;
    }

    std::map<int64_t, std::map<int64_t, LeagueRecord>> _groups;  // by event, then by player
};
REGISTER_FEATURE(ChampionsLeagueRules);

}  // namespace StandIn

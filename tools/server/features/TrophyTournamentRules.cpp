#include "protocol/events/syncTrophyTournamentClaimedMessage.pb.h"
#include "protocol/events/syncTrophyTournamentClaimedResponseMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressResponseMessage.pb.h"
#include "protocol/events/trophyTournamentInfoMessage.pb.h"
#include "protocol/events/trophyTournamentInfoResponseMessage.pb.h"
#include "server/core/Persist.h"
#include "server/features/TeamRules.h"

namespace StandIn {
using namespace Messages;

struct TournamentRecord {
    int trophies = 0;
    int64_t updateTime = 0;
    bool isClaimed = false;
};
PERSISTED_FIELDS(TournamentRecord, trophies, updateTime, isClaimed)

/// Each tournament has one group: 29 simulated players and every real player who has sent trophies.
class TrophyTournamentRules final : public Feature {
public:
    explicit TrophyTournamentRules(Server& owner) : Feature(owner) {
        Persist("trophyTournament", _groups);
        On(&TrophyTournamentRules::Info);
        On(&TrophyTournamentRules::SyncProgress);
        On(&TrophyTournamentRules::Claim);
    }

private:
    using Row = TrophyTournamentParticipantMeta;
    static constexpr int64_t FirstGroupId = 65536;
    static constexpr int SimulatedCount = 29, LeastTrophies = 5, MostTrophies = 220;
    static constexpr int Open = 1, Joined = 2, Claimed = 3;
    static constexpr int Accepted = 1, AcceptedShowRanking = 2;

    void Info(Player& player, const TrophyTournamentInfoMessage& request, TrophyTournamentInfoResponseMessage& reply) {
        const ScheduledEvent event = EventOf(request.groupid());
        const auto& group = _groups[event.id];
        const auto record = group.find(player.id);
        reply.set_groupid(FirstGroupId + event.id);
        reply.set_state(record == group.end() ? Open : record->second.isClaimed ? Claimed : Joined);
        if (record == group.end()) return;

        const std::vector<Row> rows = Rank(event);
        reply.set_rank(int(std::ranges::find(rows, player.id, &Row::userid) - rows.begin()) + 1);
        if (request.sendparticipantlist()) reply.mutable_participants()->Add(rows.begin(), rows.end());
    }

    void SyncProgress(Player& player, const SyncTrophyTournamentProgressMessage& request,
                      SyncTrophyTournamentProgressResponseMessage& reply) {
        const auto [entry, isNew] = _groups[EventOf(request.groupid()).id].try_emplace(player.id);
        if (TournamentRecord& record = entry->second; request.progress() > record.trophies) {
            record.trophies = request.progress();
            record.updateTime = server.Now();
        }
        reply.set_status(isNew ? AcceptedShowRanking : Accepted);
    }

    void Claim(Player& player, const SyncTrophyTournamentClaimedMessage& request,
               SyncTrophyTournamentClaimedResponseMessage& reply) {
        reply.set_status(Accepted);
        if (request.groupid() == 0) return;
        auto& group = _groups[EventOf(request.groupid()).id];
        if (const auto record = group.find(player.id); record != group.end()) record->second.isClaimed = true;
    }

    ScheduledEvent EventOf(int64_t groupId) {
        return groupId == 0 ? server.Calendar().Running(EventKind::TrophyTournament, server.Now())
                            : server.Calendar().WithId(EventKind::TrophyTournament, groupId % FirstGroupId);
    }

    /// Returns the group, best first. Simulated players gain their trophies evenly until the end.
    std::vector<Row> Rank(const ScheduledEvent& event) {
        std::vector<Row> rows;
        const int64_t length = event.end - event.start;
        const int64_t elapsed = std::clamp<int64_t>(server.Now() - event.start, 0, length);
        SeededRandom random = server.RandomFor("tournament", {event.id});
        for (const Profile& profile : server.Simulated().Pick(SimulatedCount, random)) {
            const double zeal = random.Fraction();  // cubed below: few players win a lot
            const int total = LeastTrophies + int(zeal * zeal * zeal * (MostTrophies - LeastTrophies));
            const int trophies = 1 + int((total - 1) * elapsed / length);
            rows.push_back(MakeRow(profile, trophies, event.start + (trophies - 1) * length / (total - 1)));
        }
        for (const auto& [id, record] : _groups[event.id])
            rows.push_back(MakeRow(server.ProfileOf(id), record.trophies, record.updateTime));
        std::ranges::sort(rows, {},
                          [](const Row& row) { return std::tuple(-row.progress(), -row.updatetime(), row.userid()); });
        return rows;
    }

    Row MakeRow(const Profile& profile, int trophies, int64_t updateTime) {
        Row row;
        row.set_userid(profile.id);
        row.set_nickname(profile.name);
        row.set_progress(trophies);
        row.set_updatetime(updateTime);
        if (const Team* const team = server.Get<TeamRules>().TeamOf(profile.id)) {
            row.set_teamname(team->name);
            row.set_teambadgeid(team->badgeId);
        }
        return row;
    }

    std::map<int64_t, std::map<int64_t, TournamentRecord>> _groups;  // by event, then by player
};
REGISTER_FEATURE(TrophyTournamentRules);

}  // namespace StandIn

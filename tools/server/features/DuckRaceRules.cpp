#include "protocol/events/duckRaceInfoMessage.pb.h"
#include "protocol/events/duckRaceInfoResponseMessage.pb.h"
#include "protocol/events/joinDuckRaceMessage.pb.h"
#include "protocol/events/joinDuckRaceResponseMessage.pb.h"
#include "protocol/events/setDuckRaceStateMessage.pb.h"
#include "protocol/events/setDuckRaceStateResponseMessage.pb.h"
#include "server/core/Persist.h"

namespace StandIn {

using namespace Messages;

/// One player in one race.
struct DuckRaceRecord {
    DuckRaceInfoMeta latestTry;
    int claimedDifficulty = 0;
};
PERSISTED_FIELDS(DuckRaceRecord, latestTry, claimedDifficulty)

/// Numbers the tries, raises the difficulty after each claim, and makes up four opponents with their timetables.
class DuckRaceRules final : public Feature {
public:
    explicit DuckRaceRules(Server& owner) : Feature(owner) {
        Persist("duckRace", _records);
        On(&DuckRaceRules::Info);
        On(&DuckRaceRules::Join);
        On(&DuckRaceRules::SetState);
    }

private:
    static constexpr int DifficultyFactor = 4096, MaxDifficulty = 3, DefaultTarget = 15, Accepted = 1;
    // Only two of the ducks are home before the next day, so that nobody loses a race overnight.
    static constexpr int MinutesPerStep[] = {4, 20, 360, 720};

    void Info(Player& player, const DuckRaceInfoMessage& request, DuckRaceInfoResponseMessage& reply) {
        if (const auto found = _records.find({player.id, request.eventid()}); found != _records.end())
            *reply.mutable_info() = found->second.latestTry;
        reply.mutable_info()->set_eventid(request.eventid());
    }

    void Join(Player& player, const JoinDuckRaceMessage& request, JoinDuckRaceResponseMessage& reply) {
        DuckRaceRecord& record = _records[{player.id, request.eventid()}];
        const int previous = request.trycount() % DifficultyFactor;
        if (record.latestTry.trycount() % DifficultyFactor <= previous)
            record.latestTry =
                MakeTry(player, request, previous + 1, std::min(record.claimedDifficulty + 1, MaxDifficulty));
        *reply.mutable_info() = record.latestTry;
    }

    void SetState(Player& player, const SetDuckRaceStateMessage& request, SetDuckRaceStateResponseMessage& reply) {
        DuckRaceRecord& record = _records[{player.id, request.eventid()}];
        record.claimedDifficulty = std::max(record.claimedDifficulty, request.finishdifficulty());
        DuckRaceInfoMeta& latest = record.latestTry;
        latest.set_state(request.state());
        latest.set_progress(request.progress());
        // Until its join is answered, the game still sends the finish time of the try before.
        if (request.finishtime() > latest.time()) latest.set_finishtime(request.finishtime());
        reply.set_status(Accepted);
    }

    DuckRaceInfoMeta MakeTry(const Player& player, const JoinDuckRaceMessage& request, int number, int difficulty) {
        DuckRaceInfoMeta info;
        info.set_eventid(request.eventid());
        info.set_trycount(number + DifficultyFactor * difficulty);
        info.set_time(int(server.Now()));
        info.set_maxstep(TargetOf(difficulty));
        info.set_startmainlevel(request.startmainlevel());
        info.set_startcllevel(request.startcllevel());

        SeededRandom random = server.RandomFor("ducks", {request.eventid(), player.id, number});
        std::vector<int> paces(std::begin(MinutesPerStep), std::end(MinutesPerStep));
        random.Shuffle(paces);
        for (const Profile& profile : server.Simulated().Pick(int(paces.size()), random)) {
            const int pace = paces[size_t(info.opponents().opponents_size())] * int(Minute);
            DuckRaceOpponentMeta& opponent = *info.mutable_opponents()->add_opponents();
            opponent.set_id(int(profile.id));
            opponent.set_nickname(profile.name);
            for (int step = 0; step < info.maxstep(); ++step)
                opponent.add_interval(random.Between(pace * 6 / 10, pace * 14 / 10));
        }
        return info;
    }

    int TargetOf(int difficulty) {
        const auto data = nlohmann::json::parse(server.Calendar()[EventKind::DuckRace].data, nullptr, false);
        const auto targets = data.find("difficultyTargets");
        if (targets == data.end() || !targets->is_array() || targets->empty()) return DefaultTarget;
        return targets->at(std::min(size_t(difficulty), targets->size()) - 1);
    }

    std::map<std::pair<int64_t, int>, DuckRaceRecord> _records;  // by player and race
};
REGISTER_FEATURE(DuckRaceRules);

}  // namespace StandIn

#include "protocol/events/marathonInfoMessage.pb.h"
#include "protocol/events/marathonInfoResponseMessage.pb.h"
#include "protocol/events/syncMarathonProgressMessage.pb.h"
#include "protocol/events/syncMarathonProgressResponseMessage.pb.h"
#include "server/core/Persist.h"

namespace StandIn {

using namespace Messages;

struct MarathonRecord {
    int step = 0;
    int progress = 0;
    int multiplierTime = 0;
};
PERSISTED_FIELDS(MarathonRecord, step, progress, multiplierTime)

/// Returns what the game has last sent.
class MarathonRules final : public Feature {
public:
    explicit MarathonRules(Server& owner) : Feature(owner) {
        Persist("marathon", _records);
        On(&MarathonRules::Info);
        On(&MarathonRules::Sync);
    }

private:
    void Info(Player& player, const MarathonInfoMessage& request, MarathonInfoResponseMessage& reply) {
        const ScheduledEvent event = server.Calendar().WithId(EventKind::Marathon, request.eventid());
        const MarathonRecord& record = _records[{player.id, event.id}];
        MarathonInfoMeta& info = *reply.mutable_info();
        info.set_eventid(request.eventid());
        info.set_starttime(int(event.start));
        info.set_finishtime(int(event.end));
        info.set_step(record.step);
        info.set_progress(record.progress);
        info.set_multipliertime(record.multiplierTime);
    }

    void Sync(Player& player, const SyncMarathonProgressMessage& request, SyncMarathonProgressResponseMessage&) {
        _records[{player.id, request.eventid()}] = {request.step(), request.progress(), request.multipliertime()};
    }

    std::map<std::pair<int64_t, int64_t>, MarathonRecord> _records;  // by player and event
};

REGISTER_FEATURE(MarathonRules);

}  // namespace StandIn

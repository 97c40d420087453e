#include "protocol/events/partyInfoMessage.pb.h"
#include "protocol/events/partyInfoResponseMessage.pb.h"
#include "protocol/events/setCoinPartyStateMessage.pb.h"
#include "protocol/events/setCoinPartyStateResponseMessage.pb.h"
#include "protocol/events/setLabyrinthPartyStateMessage.pb.h"
#include "protocol/events/setLabyrinthPartyStateResponseMessage.pb.h"
#include "protocol/events/setPuzzleStateMessage.pb.h"
#include "protocol/events/setPuzzleStateResponseMessage.pb.h"
#include "protocol/events/setReflexPartyStateMessage.pb.h"
#include "protocol/events/setReflexPartyStateResponseMessage.pb.h"
#include "server/core/Persist.h"

namespace StandIn {
using namespace Messages;

/// One player's history in one kind of party.
struct PartyHistory {
    std::optional<int64_t> firstListedId;
    std::map<int64_t, int> progress;  // by party id
};
PERSISTED_FIELDS(PartyHistory, firstListedId, progress)

/// Lists the running and the next party of each kind, and keeps each player's progress in them.
class PartyRules final : public Feature {
public:
    explicit PartyRules(Server& owner) : Feature(owner) {
        Persist("parties", _histories);
        server.Calendar()[EventKind::CoinParty].data = R"({"try_cost":[0,250,-1]})";
        server.Calendar()[EventKind::LabyrinthParty].data = R"({"step_rewards":[100,200,300]})";
        On(&PartyRules::Info);
        On(&PartyRules::SetPuzzle);
        On(&PartyRules::SetCoin);
        On(&PartyRules::SetReflex);
        On(&PartyRules::SetLabyrinth);
    }

private:
    static constexpr int Accepted = 1, Completed = -1;

    void Info(Player& player, const PartyInfoMessage& request, PartyInfoResponseMessage& reply) {
        for (const int type : request.events()) {
            if (type == 1)
                List(player, EventKind::PuzzleParty, 125, *reply.mutable_weeklylevels(),
                     &WeeklyLevelMetaData::set_userstate);
            if (type == 2)
                List(player, EventKind::CoinParty, 56, *reply.mutable_coinpartyevents(),
                     &CoinPartyMetaData::set_trycount);
            if (type == 3)
                List(player, EventKind::ReflexParty, 65, *reply.mutable_reflexpartyevents(),
                     &ReflexPartyMetaData::set_userstate);
            if (type == 4)
                List(player, EventKind::LabyrinthParty, 24, *reply.mutable_labyrinthpartyevents(),
                     &LabyrinthPartyMetaData::set_step);
        }
    }

    template <class Party>
    void List(const Player& player, EventKind kind, int slotCount, google::protobuf::RepeatedPtrField<Party>& list,
              void (Party::*setProgress)(int32_t)) {
        PartyHistory& history = _histories[{player.id, kind}];
        for (const ScheduledEvent& event : server.Calendar().Listed(kind, server.Now())) {
            if (!history.firstListedId) history.firstListedId = event.id;
            Party& party = *list.Add();
            party.set_id(event.id);
            party.set_startdate(int(event.start));
            party.set_enddate(int(event.end));
            party.set_data(server.Calendar()[kind].data);
            // Slot 1 is the game's own first party. Starting at a high slot would make the game skip levels.
            party.set_level(2 + int(std::max<int64_t>(event.id - *history.firstListedId, 0) % (slotCount - 1)));
            if (const auto stored = history.progress.find(event.id); stored != history.progress.end())
                (party.*setProgress)(stored->second);
        }
    }

    int Store(const Player& player, EventKind kind, int64_t id, int progress) {
        int& stored = _histories[{player.id, kind}].progress[id];
        stored = stored == Completed || progress == Completed ? Completed : std::max(stored, progress);
        return Accepted;
    }

    void SetPuzzle(Player& player, const SetPuzzleStateMessage& request, SetPuzzleStateResponseMessage& reply) {
        reply.set_status(Store(player, EventKind::PuzzleParty, request.id(), request.userstate()));
    }
    void SetCoin(Player& player, const SetCoinPartyStateMessage& request, SetCoinPartyStateResponseMessage& reply) {
        reply.set_status(Store(player, EventKind::CoinParty, request.id(), request.trycount()));
    }
    void SetReflex(Player& player, const SetReflexPartyStateMessage& request,
                   SetReflexPartyStateResponseMessage& reply) {
        reply.set_status(Store(player, EventKind::ReflexParty, request.id(), request.state()));
    }
    void SetLabyrinth(Player& player, const SetLabyrinthPartyStateMessage& request,
                      SetLabyrinthPartyStateResponseMessage& reply) {
        reply.set_status(Store(player, EventKind::LabyrinthParty, request.id(), request.step()));
    }

    std::map<std::pair<int64_t, EventKind>, PartyHistory> _histories;
};
REGISTER_FEATURE(PartyRules);

}  // namespace StandIn

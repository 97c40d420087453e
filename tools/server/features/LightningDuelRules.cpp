#include "protocol/events/getLightningDuelInfoMessage.pb.h"
#include "protocol/events/getLightningDuelInfoResponseMessage.pb.h"
#include "protocol/events/joinLightningDuelMessage.pb.h"
#include "protocol/events/joinLightningDuelResponseMessage.pb.h"
#include "protocol/events/syncLightningDuelProgressMessage.pb.h"
#include "protocol/events/syncLightningDuelProgressResponseMessage.pb.h"
#include "server/core/Persist.h"

namespace StandIn {
using namespace Messages;

/// Keeps each player's latest duel of an event, and makes up the opponent's hour.
class LightningDuelRules final : public Feature {
public:
    explicit LightningDuelRules(Server& owner) : Feature(owner) {
        Persist("lightningDuel", _duels);
        On(&LightningDuelRules::Info);
        On(&LightningDuelRules::Join);
        On(&LightningDuelRules::SyncProgress);
    }

private:
    static constexpr int Playing = 1, Claimed = 2;
    static constexpr int AlreadyClaimed = 2;

    void Info(Player& player, const GetLightningDuelInfoMessage& request, GetLightningDuelInfoResponseMessage& reply) {
        *reply.mutable_info() = DuelOf(player, request.eventid());
    }

    void Join(Player& player, const JoinLightningDuelMessage& request, JoinLightningDuelResponseMessage& reply) {
        LightningDuelInfoMeta& duel = DuelOf(player, request.eventid());
        if (!duel.has_opponent() || server.Now() >= duel.starttime() + Hour) {
            duel.set_trycount(duel.trycount() + 1);
            duel.set_state(Playing);
            duel.set_startlevel(request.startlevel());
            duel.set_startround(request.startround());
            duel.set_starttime(int(server.Now()));
            duel.set_progress(0);
            *duel.mutable_opponent() =
                MakeOpponent(server.RandomFor("duel", {duel.eventid(), player.id, duel.trycount()}));
        }
        *reply.mutable_info() = duel;
    }

    void SyncProgress(Player& player, const SyncLightningDuelProgressMessage& request,
                      SyncLightningDuelProgressResponseMessage& reply) {
        LightningDuelInfoMeta& duel = DuelOf(player, request.eventid());
        if (duel.state() == Claimed) return reply.set_status(AlreadyClaimed);
        duel.set_progress(request.progress());
        duel.set_state(request.state());
    }

    LightningDuelInfoMeta& DuelOf(const Player& player, int64_t eventId) {
        LightningDuelInfoMeta& duel = _duels[{player.id, eventId}];
        duel.set_eventid(eventId);
        return duel;
    }

    LightningDuelOpponentMeta MakeOpponent(SeededRandom random) const {
        const Profile profile = server.Simulated().Pick(1, random).front();
        LightningDuelOpponentMeta opponent;
        opponent.set_id(int(profile.id));
        opponent.set_nickname(profile.name);
        opponent.set_avatarid(profile.avatarId);
        // The opponent stops early, so as not to overtake players who have put the phone away.
        const int sitting = random.Between(5 * Minute, 30 * Minute);
        for (int time = 0; time < sitting;) {
            const int interval = random.Between(60, 150);
            time += interval;
            opponent.add_interval(interval);
            opponent.add_progress(random.Between(5, 25));
        }
        return opponent;
    }

    std::map<std::pair<int64_t, int64_t>, LightningDuelInfoMeta> _duels;  // by player and event
};
REGISTER_FEATURE(LightningDuelRules);

}  // namespace StandIn

#include "events/lightning_duel/LightningDuelCommands.h"

#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "engine/util/Numbers.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "protocol/LocalId.h"
#include "protocol/events/getLightningDuelInfoMessage.pb.h"
#include "protocol/events/getLightningDuelInfoResponseMessage.pb.h"
#include "protocol/events/joinLightningDuelMessage.pb.h"
#include "protocol/events/joinLightningDuelResponseMessage.pb.h"
#include "protocol/events/syncLightningDuelProgressMessage.pb.h"
#include "protocol/events/syncLightningDuelProgressResponseMessage.pb.h"

void GetLightningDuelInfoCommand::Fill(Request& request) const { request.set_eventid(_eventId); }

/// After a reply about another event, the service would ask again without end.
bool GetLightningDuelInfoCommand::IsComplete(const Reply& reply) const {
    return reply.has_info() && Protocol::LocalId(reply.info().eventid()) == _eventId;
}

void GetLightningDuelInfoCommand::Apply(const Reply& reply) {
    LightningDuelEventService::Instance().OnEventMetaReceived(reply.info());
}

void JoinLightningDuelCommand::Fill(Request& request) const {
    request.set_eventid(_eventId);
    request.set_startlevel(_level);
    request.set_startround(_round);
    request.set_clabvariant(ChampionsLeagueAbTestService::Instance().AbVariant());
}

bool JoinLightningDuelCommand::IsComplete(const Reply& reply) const {
    return reply.info().has_opponent() && Protocol::LocalId(reply.info().eventid()) == _eventId;
}

void JoinLightningDuelCommand::Apply(const Reply& reply) {
    // The hour runs by this device's clock. If that is ahead of the server's, the duel would be over at once.
    Messages::LightningDuelInfoMeta info = reply.info();
    info.set_starttime(ClampToInt(TimeService::Instance().CurrentTimeInSeconds()));
    LightningDuelEventService::Instance().OnEventMetaReceived(info);
    _onResponse(0);
}

void SyncLightningDuelProgressCommand::Fill(Request& request) const {
    request.set_eventid(_meta.Id);
    request.set_state(_meta.State);
    request.set_progress(_meta.Progress);
}

void SyncLightningDuelProgressCommand::Apply(const Reply& reply) {
    LightningDuelEventService::Instance().OnProgressSynced(_meta, reply.status());
    _onResponse(ResultSuccess);
}

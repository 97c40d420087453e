#include "events/champions_league/GetChampionsLeagueInfoCommand.h"

#include "events/champions_league/ChampionsLeagueEventService.h"
#include "protocol/events/getChampionsLeagueInfoMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoResponseMessage.pb.h"

void GetChampionsLeagueInfoCommand::Fill(Request& request) const {
    request.set_groupid(_groupId);
    request.set_sendparticipantlist(_getParticipantList);
}

void GetChampionsLeagueInfoCommand::Apply(const Reply& reply) {
    const auto* const meta = reply.has_infometa() ? &reply.infometa() : nullptr;
    // First, since the callback may close this league, and its rank must not reach the next one.
    ChampionsLeagueEventService::Instance().OnInfoResponseReceived(reply.status(), meta);
    _onResponse(reply.status(), meta);
}

/*
 * Carries the player's marathon record to and from the server. Each command copies the values
 * given at construction into its request, and a successful answer goes on to MarathonEventService.
 */
#include "events/marathon/MarathonCommands.h"

#include "events/marathon/MarathonEventService.h"
#include "protocol/events/marathonInfoMessage.pb.h"
#include "protocol/events/marathonInfoResponseMessage.pb.h"
#include "protocol/events/syncMarathonProgressMessage.pb.h"
#include "protocol/events/syncMarathonProgressResponseMessage.pb.h"

void GetMarathonInfoCommand::Fill(Request& request) const { request.set_eventid(_eventId); }

// Zero is valid for both numbers, as a player who has just begun has step 0 and progress 0.
bool GetMarathonInfoCommand::IsComplete(const Reply& reply) const {
    return reply.has_info() && reply.info().step() >= 0 && reply.info().progress() >= 0;
}

void GetMarathonInfoCommand::Apply(const Reply& reply) {
    const auto& info = reply.info();
    MarathonEventService::Instance().OnInfoMetaReceived(
        {info.eventid(), info.starttime(), info.finishtime(), info.step(), info.progress(), info.multipliertime()});
}

void SyncMarathonProgressCommand::Fill(Request& request) const {
    request.set_eventid(_eventId);
    request.set_step(_step);
    request.set_progress(_progress);
    request.set_multipliertime(_multiplierTime);
}

void SyncMarathonProgressCommand::Apply(const Reply&) {
    // Hands back the values that were sent, so that the service can tell whether the record has
    // changed since. The two times are 0 because they take no part in that comparison.
    MarathonEventService::Instance().OnProgressSynced({_eventId, 0, 0, _step, _progress, _multiplierTime});
}

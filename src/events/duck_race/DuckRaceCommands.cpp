/*
 * Fills the race's requests and hands on their replies. Info and state replies go to the event
 * service, a join reply to the callbacks of whoever created the command. Join and state commands
 * hold their own copy of the try, so later changes to the current one do not alter it, and the
 * state command compares the two.
 */
#include "events/duck_race/DuckRaceCommands.h"

#include "events/duck_race/DuckRaceEventService.h"
#include "protocol/events/duckRaceInfoMessage.pb.h"
#include "protocol/events/duckRaceInfoResponseMessage.pb.h"
#include "protocol/events/joinDuckRaceMessage.pb.h"
#include "protocol/events/joinDuckRaceResponseMessage.pb.h"
#include "protocol/events/setDuckRaceStateMessage.pb.h"
#include "protocol/events/setDuckRaceStateResponseMessage.pb.h"

static constexpr int StateAccepted = 1;

void GetDuckRaceInfoCommand::Fill(Request& request) const { request.set_eventid(_eventId); }

void GetDuckRaceInfoCommand::Apply(const Reply& reply) {
    DuckRaceEventService::Instance().OnInfoMetaReceived(reply.info());
}

void JoinDuckRaceCommand::Fill(Request& request) const {
    request.set_eventid(_record.Id);
    request.set_trycount(_mergedTryCount);
    request.set_startmainlevel(_record.StartMainLevel);
    request.set_startcllevel(_record.StartClLevel);
}

// Protobuf reads an unset message as an empty one, so a reply without `info` also has 0 opponents
// and is incomplete.
bool JoinDuckRaceCommand::IsComplete(const Reply& reply) const { return reply.info().opponents().opponents_size() > 0; }
void JoinDuckRaceCommand::Apply(const Reply& reply) { _onSuccess(reply.info()); }

void SetDuckRaceStateCommand::Fill(Request& request) const {
    // By now another device may be known to have claimed it. The server must not take that back.
    const DuckRaceMetaEntity* const current = DuckRaceEventService::Instance().CurrentTry();
    // Id and try count must both match, so that the state of a newer try is never reported for an
    // older one.
    const bool isEnded =
        current && current->Id == _record.Id && current->TryCount == _record.TryCount && current->IsResultsSeen();
    request.set_eventid(_record.Id);
    request.set_state(isEnded ? current->State : _record.State);
    request.set_finishtime(_record.TryFinishTime);
    request.set_finishdifficulty(_record.IsRewardClaimed() ? _record.Difficulty : 0);
    request.set_startmainlevel(_record.StartMainLevel);
    request.set_startcllevel(_record.StartClLevel);
    request.set_progress(_record.Progress);
}

void SetDuckRaceStateCommand::Apply(const Reply& reply) {
    // The answer confirms only what was sent. A later change, such as the claim, still has to reach the server.
    DuckRaceEventService& race = DuckRaceEventService::Instance();
    const DuckRaceMetaEntity* const current = race.CurrentTry();
    // A refused or outdated report confirms nothing, and `TryAddSetStateCommand` goes on adding
    // the try for as long as its `Sync` is not 0.
    if (reply.status() == StateAccepted && current && *current == _record) race.OnSetStateSuccess(_record.Id);
}

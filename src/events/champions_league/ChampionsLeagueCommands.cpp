/*
 * Fills the requests to the champions league server and handles its replies. The join command
 * passes its reply to the callback it was given, the progress command reports to
 * ChampionsLeagueEventService, and the claim command only writes to the log.
 */
#include "events/champions_league/ChampionsLeagueCommands.h"

#include "events/champions_league/ChampionsLeagueEventService.h"
#include "protocol/events/joinChampionsLeagueMessage.pb.h"
#include "protocol/events/joinChampionsLeagueResponseMessage.pb.h"
#include "protocol/events/syncChampionsLeagueClaimedMessage.pb.h"
#include "protocol/events/syncChampionsLeagueClaimedResponseMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressResponseMessage.pb.h"

using Meta = ChampionsLeagueMetaEntity;

void JoinChampionsLeagueCommand::Fill(Request& request) const { request.set_level(_level); }

void JoinChampionsLeagueCommand::Apply(const Reply& reply) {
    // The pointer leads into the reply and is null if it carries no info, so the callback must
    // check it and copy what it wants to keep.
    _onResponse(reply.status(), reply.has_infometa() ? &reply.infometa() : nullptr);
}

// Copies the values, so the request stays the same if the record changes before it is sent.
SyncChampionsLeagueProgressCommand::SyncChampionsLeagueProgressCommand(const Meta& meta)
    : _eventId(meta.Id),
      _progress(meta.Progress),
      _stage(meta.Stage),
      _level(ChampionsLeagueEventService::Instance().GetLevelNoByStage(meta.Stage)) {}

void SyncChampionsLeagueProgressCommand::Fill(Request& request) const {
    request.set_eventid(_eventId);
    request.set_progress(_progress);
    request.set_stage(_stage);
    request.set_cllevel(_level);
}

void SyncChampionsLeagueProgressCommand::Apply(const Reply& reply) {
    // Hands back the progress that was sent, not the current one, so the service knows which value
    // the status is about.
    ChampionsLeagueEventService::Instance().OnSyncProgressResponseReceived(_eventId, _progress, reply.status());
}

void SyncChampionsLeagueClaimedCommand::Fill(Request& request) const { request.set_eventid(_eventId); }

void SyncChampionsLeagueClaimedCommand::Apply(const Reply& reply) {
    constexpr LogTag tag = LogTag::ChampionsLeague;
    const int status = reply.status();
    // Relies on the order of the status values: all from StateNotFound to StateError count as
    // failures.
    if (status >= Meta::StateNotFound && status <= Meta::StateError)
        LogManager::LogError(
            tag, Format("User tried to claimed cl reward for eventId: {0} but status is {1}", _eventId, status));
    else if (status == Meta::StateAlreadyClaimed)
        LogManager::LogWarning(
            tag, Format("User tried claimed cl reward for eventId: {0} and but already claimed", _eventId));
    else
        LogManager::LogInfo(tag, Format("User claimed cl reward for eventId: {0} and status is {1}", _eventId, status));
}

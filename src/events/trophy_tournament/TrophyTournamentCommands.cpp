#include "events/trophy_tournament/TrophyTournamentCommands.h"

#include "data/inventory/InventoryService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "protocol/events/syncTrophyTournamentClaimedMessage.pb.h"
#include "protocol/events/syncTrophyTournamentClaimedResponseMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressResponseMessage.pb.h"
#include "protocol/events/trophyTournamentInfoMessage.pb.h"
#include "protocol/events/trophyTournamentInfoResponseMessage.pb.h"

void GetTrophyTournamentInfoCommand::Fill(Request& request) const {
    request.set_groupid(_groupId);
    request.set_sendparticipantlist(_wantsParticipants);
}

void GetTrophyTournamentInfoCommand::Apply(const Reply& reply) {
    TrophyTournamentEventService& service = TrophyTournamentEventService::Instance();
    const auto state = TrophyTournamentState(reply.state());
    service.OnInfoMetaReceived(
        _eventId, reply.groupid(), state, reply.rank(),
        TrophyTournamentEventService::Participants(reply.participants().begin(), reply.participants().end()));
    if (_wantsParticipants) service.OnParticipantListReceived.Raise(!service.IsRefusal(state));
}

void GetTrophyTournamentInfoCommand::OnFailure() {
    if (_wantsParticipants) TrophyTournamentEventService::Instance().OnParticipantListReceived.Raise(false);
}

SyncTrophyTournamentProgressCommand::SyncTrophyTournamentProgressCommand(const TrophyTournamentMetaEntity& meta)
    : _eventId(meta.Id),
      _groupId(meta.GroupId),
      _progress(meta.Progress),
      _level(InventoryService::Instance().CurrentLevel()) {}

void SyncTrophyTournamentProgressCommand::Fill(Request& request) const {
    request.set_groupid(_groupId);
    request.set_progress(_progress);
    request.set_level(_level);
}

void SyncTrophyTournamentProgressCommand::Apply(const Reply& reply) {
    TrophyTournamentEventService::Instance().OnSyncProgressResponseReceived(_eventId, _progress, reply.status());
}

void SyncTrophyTournamentClaimedCommand::Fill(Request& request) const { request.set_groupid(_groupId); }

#include "home/teams/TeamCommands.h"

#include "protocol/core/createTeamMessage.pb.h"
#include "protocol/core/createTeamResponseMessage.pb.h"
#include "protocol/core/getSocialInfoResponseMessage.pb.h"
#include "protocol/core/getTeamInfoMessage.pb.h"
#include "protocol/core/getTeamInfoResponseMessage.pb.h"
#include "protocol/core/getTeamSuggestionResponseMessage.pb.h"
#include "protocol/core/joinTeamMessage.pb.h"
#include "protocol/core/joinTeamResponseMessage.pb.h"
#include "protocol/core/kickFromTeamMessage.pb.h"
#include "protocol/core/kickFromTeamResponseMessage.pb.h"
#include "protocol/core/leaveTeamResponseMessage.pb.h"
#include "protocol/core/searchTeamMessage.pb.h"
#include "protocol/core/searchTeamResponseMessage.pb.h"
#include "protocol/core/updateTeamMessage.pb.h"
#include "protocol/core/updateTeamResponseMessage.pb.h"

void GetSocialInfoCommand::Apply(const Reply& reply) { _onResponse(ResultSuccess, reply.teamid(), reply.token()); }

void GetTeamSuggestionCommand::Apply(const Reply& reply) {
    _onResponse(ResultSuccess, TeamList(reply.teams().begin(), reply.teams().end()));
}

void SearchTeamCommand::Fill(Request& request) const { request.set_searchterm(_searchTerm); }
void SearchTeamCommand::Apply(const Reply& reply) {
    _onResponse(ResultSuccess, TeamList(reply.teams().begin(), reply.teams().end()));
}

void CreateTeamCommand::Fill(Request& request) const { *request.mutable_teammetadata() = _team; }
void CreateTeamCommand::Apply(const Reply& reply) { _onResponse(reply.statuscode(), reply.teamid(), reply.location()); }

void JoinTeamCommand::Fill(Request& request) const { request.set_teamid(_teamId); }
void JoinTeamCommand::Apply(const Reply& reply) { _onResponse(reply.statuscode()); }

void LeaveTeamCommand::Apply(const Reply& reply) { _onResponse(reply.statuscode()); }

void UpdateTeamCommand::Fill(Request& request) const { *request.mutable_teammetadata() = _team; }
void UpdateTeamCommand::Apply(const Reply& reply) { _onResponse(reply.statuscode()); }

void KickFromTeamCommand::Fill(Request& request) const { request.set_targetuserid(_targetUserId); }
void KickFromTeamCommand::Apply(const Reply& reply) { _onResponse(reply.statuscode()); }

void GetTeamInfoCommand::Fill(Request& request) const { request.set_teamid(_teamId); }
void GetTeamInfoCommand::Apply(const Reply& reply) {
    _onResponse(ResultSuccess, reply.has_teamdata() ? &reply.teamdata() : nullptr);
}

/*
 * Sends the player's team quest actions to the server and brings the team state in each reply to
 * the event service. A command notes its event id when it is made, so that a late reply about
 * another event can't overwrite the current one. IsComplete asks for a team state wherever Apply
 * will read one. Apply then hands that state to the service, or reports the failure.
 */
#include "events/team_quest/TeamQuestCommands.h"

#include "backend/channel/TessarBackendService.h"
#include "events/team_quest/TeamQuestAnalyticsHelper.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "protocol/events/getTeamQuestInfoMessage.pb.h"
#include "protocol/events/getTeamQuestInfoResponseMessage.pb.h"
#include "protocol/events/joinTeamQuestMessage.pb.h"
#include "protocol/events/joinTeamQuestResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimResponseMessage.pb.h"

using Status = TeamQuestCommandStatus;

static TeamQuestEventService& Quest() { return TeamQuestEventService::Instance(); }
// AlreadySame counts as success here, so such a reply must carry a team state too, which is
// applied as usual. The info command doesn't use this and takes Success alone.
static bool IsAccepted(int status) {
    return Status(status) == Status::Success || Status(status) == Status::AlreadySame;
}

// ---- info ----

GetTeamQuestInfoCommand::GetTeamQuestInfoCommand(int64_t eventId, Callback<Status> onFailure)
    : CommandOf({.userId = true}),
      _eventId(eventId),
      _isAfterEnd(Quest().IsDurationFinished()),
      _onFailure(std::move(onFailure)) {}

void GetTeamQuestInfoCommand::Fill(Request& request) const { request.set_eventid(_eventId); }

/// An empty state would read as a team that has not joined, and end the held quest with its progress.
bool GetTeamQuestInfoCommand::IsComplete(const Reply& reply) const {
    return Status(reply.status()) != Status::Success || reply.has_infometa();
}

void GetTeamQuestInfoCommand::Apply(const Reply& reply) {
    if (!Quest().IsCurrentEvent(_eventId)) return;
    const auto status = Status(reply.status());
    if (status == Status::Success) {
        // Set before the state is applied, so that whoever is told of the new state already sees
        // whether the result is final. The time of asking counts: an answer asked for just before
        // the end doesn't make the result final, even if it arrives after the end.
        Quest().SetResultFinal(_isAfterEnd);
        return Quest().OnInfoMetaReceived(reply.infometa());
    }
    // The service settles its state first, so the callback already finds the new one.
    status == Status::Restrained ? Quest().SetStateRestrained() : Quest().UpdateStateFromMeta();
    _onFailure(status);
}

// ---- join ----

JoinTeamQuestCommand::JoinTeamQuestCommand(Callback<Status> onFailure)
    : CommandOf({.userId = true}), _eventId(Quest().CurrentEventId()), _onFailure(std::move(onFailure)) {}

bool JoinTeamQuestCommand::IsComplete(const Reply& reply) const {
    return !IsAccepted(reply.status()) || reply.has_infometa();
}

void JoinTeamQuestCommand::Apply(const Reply& reply) {
    if (!Quest().IsCurrentEvent(_eventId)) return;
    if (IsAccepted(reply.status())) return Quest().OnInfoMetaReceived(reply.infometa());
    if (Status(reply.status()) == Status::Restrained) Quest().SetStateRestrained();
    _onFailure(Status(reply.status()));
}

// ---- the held quest ----

SyncTeamQuestActiveQuestCommand::SyncTeamQuestActiveQuestCommand(int64_t eventId, TeamQuestQuestType questType,
                                                                 TeamQuestQuestState state, OnResponse onResponse,
                                                                 Callback<> onSuccess)
    : CommandOf({.userId = true}),
      _eventId(eventId),
      _questType(questType),
      _state(state),
      _onResponse(std::move(onResponse)),
      _onSuccess(std::move(onSuccess)),
      _progressData(TeamQuestAnalyticsHelper::GetProgressDataForActiveQuest()) {}

void SyncTeamQuestActiveQuestCommand::Fill(Request& request) const {
    request.set_eventid(_eventId);
    request.set_questtype(int(_questType));
    request.set_state(int(_state));
}

bool SyncTeamQuestActiveQuestCommand::IsComplete(const Reply& reply) const {
    return !IsAccepted(reply.status()) || reply.has_teaminfometa();
}

void SyncTeamQuestActiveQuestCommand::Apply(const Reply& reply) {
    auto status = Status(reply.status());
    if (IsAccepted(reply.status())) {
        // Runs even if another event has become current since; only the team state below depends
        // on that.
        _onSuccess();
        if (Quest().IsCurrentEvent(_eventId)) Quest().OnInfoMetaReceived(reply.teaminfometa());
    } else if (status == Status::Retry) {
        // Nothing is reported after a resend; the outcome of the new sending is reported instead.
        if (Retry()) return;
        LogManager::LogWarning(LogTag::TeamQuest, "There is no retry credit left for sync active command.");
        status = Status::Error;
    } else {
        LogManager::LogError(LogTag::TeamQuest,
                             Format("Tried to sync team quest active quest  but returned: {0}", EnumName(status)));
    }
    // The progress was noted in the constructor, because the state applied above may already have
    // changed the held quest.
    _onResponse(status, TeamQuestOperationType(reply.operation()), _progressData);
}

bool SyncTeamQuestActiveQuestCommand::Retry() {
    LogManager::LogWarning(
        LogTag::TeamQuest,
        Format("Tried to sync team quest active quest but retry requested: retryCredit: {0}", _retryCredit));
    // Starting from 3, the first Retry reply leaves 2 and the second leaves 1, and both send
    // again; the third leaves 0 and gives up. That makes three sendings with the first one.
    if (--_retryCredit < 1) return false;
    // Sends this same object with its remaining credit, so it must be owned by a shared_ptr.
    TessarBackendService::Instance().Send(shared_from_this());
    return true;
}

// ---- the chests ----

void SyncTeamQuestTeamRewardClaimCommand::Fill(Request& request) const {
    request.set_eventid(_eventId);
    request.set_teamrewardstate(_teamRewardState);
}

bool SyncTeamQuestTeamRewardClaimCommand::IsComplete(const Reply& reply) const {
    return !IsAccepted(reply.status()) || reply.has_teaminfometa();
}

void SyncTeamQuestTeamRewardClaimCommand::Apply(const Reply& reply) {
    const auto status = Status(reply.status());
    if (!IsAccepted(reply.status()))
        LogManager::LogError(LogTag::TeamQuest,
                             Format("Tried to sync team quest team reward but return: {0}", EnumName(status)));
    if (!Quest().IsCurrentEvent(_eventId)) {
        // For a past event, every status but Throttle settles the claims, even a refusal. Throttle
        // leaves them unconfirmed for a later try.
        if (status != Status::Throttle) Quest().SetChestClaimsSynced(_eventId);
    } else if (IsAccepted(reply.status())) {
        Quest().TrySyncQuestTeamReward(reply.teaminfometa());
    }
}

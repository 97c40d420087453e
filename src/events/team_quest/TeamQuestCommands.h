#pragma once

#include "backend/channel/Command.h"
#include "events/team_quest/TeamQuestTypes.h"

// All four fail if the user changes before the reply, and apply a team state only while their event is the current one.

class GetTeamQuestInfoCommand final
    : public CommandOf<Messages::GetTeamQuestInfoMessage, Messages::GetTeamQuestInfoResponseMessage> {
public:
    explicit GetTeamQuestInfoCommand(int64_t eventId, Callback<TeamQuestCommandStatus> onFailure = {});

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onFailure(TeamQuestCommandStatus::NoAnswer); }

    const int64_t _eventId;
    const bool _isAfterEnd;  // of the event, when the command was made
    const Callback<TeamQuestCommandStatus> _onFailure;
};

/// Enters the player's whole team into the running event.
class JoinTeamQuestCommand final
    : public CommandOf<Messages::JoinTeamQuestMessage, Messages::JoinTeamQuestResponseMessage> {
public:
    explicit JoinTeamQuestCommand(Callback<TeamQuestCommandStatus> onFailure);

private:
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onFailure(TeamQuestCommandStatus::NoAnswer); }

    const int64_t _eventId;  // not sent
    const Callback<TeamQuestCommandStatus> _onFailure;
};

/// Takes or switches to a quest (`Reserved`), leaves it (`Available`) or completes it (`Done`).
class SyncTeamQuestActiveQuestCommand final
    : public CommandOf<Messages::SyncTeamQuestActiveQuestMessage, Messages::SyncTeamQuestActiveQuestResponseMessage> {
public:
    /// The progress is that of the quest which was held when the command was made.
    using OnResponse = Callback<TeamQuestCommandStatus, TeamQuestOperationType, const TeamQuestProgressData&>;

    /// `onSuccess` runs before the team state is applied, and `onResponse` after it.
    SyncTeamQuestActiveQuestCommand(int64_t eventId, TeamQuestQuestType questType, TeamQuestQuestState state,
                                    OnResponse onResponse, Callback<> onSuccess = {});

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onResponse(TeamQuestCommandStatus::NoAnswer, TeamQuestOperationType::None, {}); }
    bool Retry();

    const int64_t _eventId;
    const TeamQuestQuestType _questType;
    const TeamQuestQuestState _state;
    const OnResponse _onResponse;
    const Callback<> _onSuccess;
    const TeamQuestProgressData _progressData;
    int _retryCredit = 3;  // sendings in all
};

/// Reports which chests the player has opened.
class SyncTeamQuestTeamRewardClaimCommand final
    : public CommandOf<Messages::SyncTeamQuestTeamRewardClaimMessage,
                       Messages::SyncTeamQuestTeamRewardClaimResponseMessage> {
public:
    SyncTeamQuestTeamRewardClaimCommand(int64_t eventId, int teamRewardState)
        : CommandOf({.userId = true}), _eventId(eventId), _teamRewardState(teamRewardState) {}

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;

    const int64_t _eventId;
    const int _teamRewardState;
};

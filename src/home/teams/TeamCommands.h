#pragma once

#include "backend/channel/CallbackCommand.h"
#include "protocol/core/teamData.pb.h"

// The commands that `SocialService` sends.

using TeamList = std::vector<Messages::TeamMetaData>;

/// Gives the player's team id and a token for one connection to the team channel.
class GetSocialInfoCommand final
    : public CallbackCommand<Messages::GetSocialInfoMessage, Messages::GetSocialInfoResponseMessage, int64_t,
                             const std::string&> {
public:
    using CallbackCommand::CallbackCommand;

private:
    void Apply(const Reply& reply) override;
};

class GetTeamSuggestionCommand final
    : public CallbackCommand<Messages::GetTeamSuggestionMessage, Messages::GetTeamSuggestionResponseMessage,
                             const TeamList&> {
public:
    using CallbackCommand::CallbackCommand;

private:
    void Apply(const Reply& reply) override;
};

class SearchTeamCommand final
    : public CallbackCommand<Messages::SearchTeamMessage, Messages::SearchTeamResponseMessage, const TeamList&> {
public:
    SearchTeamCommand(std::string searchTerm, OnResponse onResponse)
        : CallbackCommand(std::move(onResponse)), _searchTerm(std::move(searchTerm)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const std::string _searchTerm;
};

/// Gives the new team's id and location.
class CreateTeamCommand final
    : public CallbackCommand<Messages::CreateTeamMessage, Messages::CreateTeamResponseMessage, int64_t, int64_t> {
public:
    CreateTeamCommand(Messages::TeamMetaData team, OnResponse onResponse)
        : CallbackCommand(std::move(onResponse)), _team(std::move(team)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const Messages::TeamMetaData _team;
};

class JoinTeamCommand final : public CallbackCommand<Messages::JoinTeamMessage, Messages::JoinTeamResponseMessage> {
public:
    static constexpr int StatusTeamFull = 1, StatusAlreadyInTeam = 2, StatusBlockedFromTeam = 3;

    JoinTeamCommand(int64_t teamId, OnResponse onResponse) : CallbackCommand(std::move(onResponse)), _teamId(teamId) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int64_t _teamId;
};

class LeaveTeamCommand final : public CallbackCommand<Messages::LeaveTeamMessage, Messages::LeaveTeamResponseMessage> {
public:
    using CallbackCommand::CallbackCommand;

private:
    void Apply(const Reply& reply) override;
};

class UpdateTeamCommand final
    : public CallbackCommand<Messages::UpdateTeamMessage, Messages::UpdateTeamResponseMessage> {
public:
    UpdateTeamCommand(Messages::TeamMetaData team, OnResponse onResponse)
        : CallbackCommand(std::move(onResponse)), _team(std::move(team)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const Messages::TeamMetaData _team;
};

class KickFromTeamCommand final
    : public CallbackCommand<Messages::KickFromTeamMessage, Messages::KickFromTeamResponseMessage> {
public:
    static constexpr int StatusTeamNotFound = 1, StatusUserNotFound = 2, StatusNotLeader = 3, StatusNotInSameTeam = 4;

    KickFromTeamCommand(int64_t targetUserId, OnResponse onResponse)
        : CallbackCommand(std::move(onResponse)), _targetUserId(targetUserId) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int64_t _targetUserId;
};

class GetTeamInfoCommand final
    : public CallbackCommand<Messages::GetTeamInfoMessage, Messages::GetTeamInfoResponseMessage,
                             const Messages::TeamData*> {
public:
    GetTeamInfoCommand(int64_t teamId, OnResponse onResponse)
        : CallbackCommand(std::move(onResponse)), _teamId(teamId) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int64_t _teamId;
};

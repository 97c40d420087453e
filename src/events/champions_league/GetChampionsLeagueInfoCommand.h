#pragma once

#include "backend/channel/Command.h"
#include "backend/channel/CommandCallback.h"

/// Asks for the player's standing in a league group. Group 0 means the running event.
class GetChampionsLeagueInfoCommand final
    : public CommandOf<Messages::GetChampionsLeagueInfoMessage, Messages::GetChampionsLeagueInfoResponseMessage> {
public:
    /// Gets the status, and the player's standing: null when the request failed or the reply has none.
    using OnResponse = CommandCallback<int, const Messages::ChampionsLeagueInfoMeta*>;

    GetChampionsLeagueInfoCommand(int64_t groupId, bool getParticipantList, OnResponse onResponse = {})
        : _groupId(groupId), _getParticipantList(getParticipantList), _onResponse(std::move(onResponse)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onResponse(ResultConnectionFailure, nullptr); }

    const int64_t _groupId;
    const bool _getParticipantList;
    const OnResponse _onResponse;
};

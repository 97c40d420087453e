#pragma once

#include "backend/channel/Command.h"

/// Asks for the player's standing in a league group. Group 0 means the running event.
class GetChampionsLeagueInfoCommand final
    : public CommandOf<Messages::GetChampionsLeagueInfoMessage, Messages::GetChampionsLeagueInfoResponseMessage> {
public:
    /// `meta` is null when the request failed or the reply has none.
    using OnResponse = std::function<void(int status, const Messages::ChampionsLeagueInfoMeta* meta)>;

    GetChampionsLeagueInfoCommand(int64_t groupId, bool getParticipantList, OnResponse onResponse = {})
        : _groupId(groupId), _getParticipantList(getParticipantList), _onResponse(std::move(onResponse)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;

    const int64_t _groupId;
    const bool _getParticipantList;
    const OnResponse _onResponse;
};

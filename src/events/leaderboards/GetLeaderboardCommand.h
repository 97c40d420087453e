#pragma once

#include "backend/channel/CallbackCommand.h"

/// Fetches the rankings into `LeaderboardDao`.
class GetLeaderboardCommand final
    : public CallbackCommand<Messages::GetLeaderboardMessage, Messages::GetLeaderboardResponseMessage> {
public:
    GetLeaderboardCommand(int levelSegment, OnResponse onResponse)
        : CallbackCommand(std::move(onResponse)), _levelSegment(levelSegment) {}

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;

    const int _levelSegment;  // -1 for none
};

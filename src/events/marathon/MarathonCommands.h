#pragma once

#include "backend/channel/Command.h"

/// Asks for the player's record in one marathon.
class GetMarathonInfoCommand final
    : public CommandOf<Messages::MarathonInfoMessage, Messages::MarathonInfoResponseMessage> {
public:
    explicit GetMarathonInfoCommand(int eventId) : _eventId(eventId) {}

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;

    const int _eventId;
};

/// Sends the whole record. After a failure the next home scene sends it again.
class SyncMarathonProgressCommand final
    : public CommandOf<Messages::SyncMarathonProgressMessage, Messages::SyncMarathonProgressResponseMessage> {
public:
    SyncMarathonProgressCommand(int eventId, int step, int progress, int multiplierTime)
        : _eventId(eventId), _step(step), _progress(progress), _multiplierTime(multiplierTime) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int _eventId, _step, _progress, _multiplierTime;
};

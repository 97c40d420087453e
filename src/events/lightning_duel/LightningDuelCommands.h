#pragma once

#include "backend/channel/Command.h"
#include "backend/channel/CommandCallback.h"
#include "events/lightning_duel/LightningDuelDaos.h"

/// Asks for the player's latest duel in an event.
class GetLightningDuelInfoCommand final
    : public CommandOf<Messages::GetLightningDuelInfoMessage, Messages::GetLightningDuelInfoResponseMessage> {
public:
    explicit GetLightningDuelInfoCommand(int eventId) : _eventId(eventId) {}

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;

    const int _eventId;
};

/// Starts a duel. `onResponse` gets 0 after the duel was stored, or -1.
class JoinLightningDuelCommand final
    : public CommandOf<Messages::JoinLightningDuelMessage, Messages::JoinLightningDuelResponseMessage> {
public:
    JoinLightningDuelCommand(int eventId, int level, int round, CommandCallback<int> onResponse)
        : _eventId(eventId), _level(level), _round(round), _onResponse(std::move(onResponse)) {}

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onResponse(ResultConnectionFailure); }

    const int _eventId, _level, _round;
    const CommandCallback<int> _onResponse;
};

/// Reports the score and the state that the record holds when the command is made. `onResponse` gets 0 after the answer
/// was stored, or -1.
class SyncLightningDuelProgressCommand final
    : public CommandOf<Messages::SyncLightningDuelProgressMessage, Messages::SyncLightningDuelProgressResponseMessage> {
public:
    explicit SyncLightningDuelProgressCommand(LightningDuelMetaEntity meta, CommandCallback<int> onResponse = {})
        : _meta(std::move(meta)), _onResponse(std::move(onResponse)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onResponse(ResultConnectionFailure); }

    const LightningDuelMetaEntity _meta;
    const CommandCallback<int> _onResponse;
};

#pragma once

#include "parties/PartyService.h"

/// Fetches the running and upcoming parties of all kinds, and renews their notifications.
class PartyInfoCommand final : public CommandOf<Messages::PartyInfoMessage, Messages::PartyInfoResponseMessage> {
public:
    explicit PartyInfoCommand(PartyInfoCallbacks callbacks = {}) : _callbacks(std::move(callbacks)) {}
    bool IsCancelled() const override { return _callbacks.validityCheck && !_callbacks.validityCheck(); }

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;

    const PartyInfoCallbacks _callbacks;
};

/// Reports the player's progress in one party: its state, try count or step. If it fails, the row stays marked and is
/// sent again with the next request for the list.
template <PartyType Kind, class RequestMessage, class ReplyMessage>
class SetPartyStateCommand final : public CommandOf<RequestMessage, ReplyMessage> {
public:
    static constexpr int ResponseSuccessStatus = 1;

    SetPartyStateCommand(int partyId, int progress, int seenLevel)
        : _partyId(partyId), _progress(progress), _seenLevel(seenLevel) {}

private:
    void Fill(RequestMessage& request) const override;
    void Apply(const ReplyMessage& reply) override;

    const int _partyId, _progress, _seenLevel;
};

using SetPuzzleStateCommand =
    SetPartyStateCommand<PartyType::Puzzle, Messages::SetPuzzleStateMessage, Messages::SetPuzzleStateResponseMessage>;
using SetCoinPartyStateCommand = SetPartyStateCommand<PartyType::Coin, Messages::SetCoinPartyStateMessage,
                                                      Messages::SetCoinPartyStateResponseMessage>;
using SetReflexPartyStateCommand = SetPartyStateCommand<PartyType::Reflex, Messages::SetReflexPartyStateMessage,
                                                        Messages::SetReflexPartyStateResponseMessage>;
using SetLabyrinthPartyStateCommand =
    SetPartyStateCommand<PartyType::Labyrinth, Messages::SetLabyrinthPartyStateMessage,
                         Messages::SetLabyrinthPartyStateResponseMessage>;

std::shared_ptr<Command> MakePartyStateCommand(PartyType type, int partyId, int progress, int seenLevel);

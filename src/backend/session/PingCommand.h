#pragma once

#include "backend/channel/Command.h"

/// Fetches the backend's standing orders, at start-up and on every return to the game.
class PingCommand final : public CommandOf<Messages::PingRequestMessage, Messages::PingResponseMessage> {
public:
    /// The nickname with which the backend removes the player's.
    static constexpr const char* NicknameClearTag = "<!Clear>";

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;
};

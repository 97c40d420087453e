#pragma once

#include "backend/channel/Command.h"
#include "backend/channel/CommandCallback.h"

/// Tells the server which avatar the player has chosen. `onResponse` gets the status of the answer.
class SetAvatarCommand final : public CommandOf<Messages::SetAvatarMessage, Messages::SetAvatarResponseMessage> {
public:
    explicit SetAvatarCommand(int avatarId, CommandCallback<int> onResponse = {})
        : AvatarId(avatarId), _onResponse(std::move(onResponse)) {}

    const int AvatarId;

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onResponse(ResultConnectionFailure); }

    const CommandCallback<int> _onResponse;
};

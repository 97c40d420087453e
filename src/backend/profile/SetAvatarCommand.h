#pragma once

#include "backend/channel/Command.h"

/// Tells the server which avatar the player has chosen.
class SetAvatarCommand final : public CommandOf<Messages::SetAvatarMessage, Messages::SetAvatarResponseMessage> {
public:
    explicit SetAvatarCommand(int avatarId, std::function<void(int status)> onResponse = {})
        : AvatarId(avatarId), _onResponse(std::move(onResponse)) {}

    const int AvatarId;

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;

    const std::function<void(int)> _onResponse;
};

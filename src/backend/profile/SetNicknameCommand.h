#pragma once

#include "backend/channel/Command.h"
#include "backend/channel/CommandCallback.h"

/// Tells the server what the player wants to be called. A name that it refuses is not sent again.
class SetNicknameCommand final : public CommandOf<Messages::SetNicknameMessage, Messages::SetNicknameResponseMessage> {
public:
    static constexpr int ResponseSuccessStatus = 1;

    explicit SetNicknameCommand(std::string nickname, CommandCallback<> onSuccess = {})
        : Nickname(std::move(nickname)), _onSuccess(std::move(onSuccess)) {}

    const std::string Nickname;

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const CommandCallback<> _onSuccess;
};

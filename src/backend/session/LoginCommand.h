#pragma once

#include "backend/channel/Command.h"

/// Gets the user id and token that belong to this installation. Only `TessarBackendService` sends it.
class LoginCommand final : public CommandOf<Messages::LoginRequestMessage, Messages::LoginResponseMessage> {
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;
};

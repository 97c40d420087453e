#pragma once

#include <string>

#include "app/NotBuiltYet.h"
#include "backend/channel/Command.h"

/// Tells the server what the player wants to be called.
class SetNicknameCommand final : public Command {
public:
    explicit SetNicknameCommand(std::string nickname) : Nickname(std::move(nickname)) {
        NOT_BUILT_YET("request, and UserService::NicknameSynced on any answer");
    }
    const std::string Nickname;
};

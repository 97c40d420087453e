#pragma once

#include "app/NotBuiltYet.h"
#include "backend/channel/Command.h"

/// Tells the server which avatar the player has chosen.
class SetAvatarCommand final : public Command {
public:
    explicit SetAvatarCommand(int avatarId) : AvatarId(avatarId) {
        NOT_BUILT_YET("request, and UserService::AvatarIdSynced on success");
    }
    const int AvatarId;
};

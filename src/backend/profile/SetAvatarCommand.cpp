#include "backend/profile/SetAvatarCommand.h"

#include "app/log/LogManager.h"
#include "data/user/UserService.h"
#include "protocol/core/setAvatarMessage.pb.h"
#include "protocol/core/setAvatarResponseMessage.pb.h"

void SetAvatarCommand::Fill(Request& request) const { request.set_avatarid(AvatarId); }

void SetAvatarCommand::Apply(const Reply& reply) {
    if (reply.status() == ResultSuccess) {
        UserService::Instance().AvatarIdSynced(int16_t(AvatarId));
        LogManager::LogInfo(LogTag::User, "Set avatar command is successful!");
    } else {
        LogManager::LogError(LogTag::User, Format("Set avatar command failed! Status: {0}", reply.status()));
    }
    _onResponse(reply.status());
}

#include "backend/profile/SetNicknameCommand.h"

#include "app/log/LogManager.h"
#include "data/user/UserService.h"
#include "protocol/core/setNicknameMessage.pb.h"
#include "protocol/core/setNicknameResponseMessage.pb.h"

void SetNicknameCommand::Fill(Request& request) const { request.set_name(Nickname); }

void SetNicknameCommand::Apply(const Reply& reply) {
    UserService::Instance().NicknameSynced(Nickname);
    if (reply.status() != ResponseSuccessStatus)
        return LogManager::LogError(LogTag::User, Format("Set nickname command failed! Status: {0}", reply.status()));
    LogManager::LogInfo(LogTag::User, "Set nickname command is successful!");
    _onSuccess();
}

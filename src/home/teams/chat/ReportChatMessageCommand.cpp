#include "home/teams/chat/ReportChatMessageCommand.h"

#include "app/log/LogManager.h"
#include "backend/channel/TessarBackendService.h"
#include "protocol/core/reportChatMessageMessage.pb.h"
#include "protocol/core/reportChatMessageResponseMessage.pb.h"

void ReportChatMessageCommand::Fill(Request& request) const {
    request.set_userid(_reportData.UserId);
    request.set_teamid(_reportData.TeamId);
    request.set_timestamp(_reportData.Timestamp);
}

void ReportChatMessageCommand::Apply(const Reply& reply) { OnReplyReceived(reply.statuscode()); }

void ReportChatMessageCommand::OnReplyReceived(int statusCode) {
    const std::string report = _reportData.ToString();
    if (statusCode >= 0)
        return LogManager::LogInfo(
            LogTag::Social, Format("Chat report for {0} successfully sent. Status code: {1}", report, statusCode));
    LogManager::LogError(LogTag::Social,
                         Format("Chat report for {0} could not be sent! Status code: {1}", report, statusCode));
    if (_retryCount < MaxRetryCount)
        TessarBackendService::Instance().Send(std::make_shared<ReportChatMessageCommand>(_reportData, _retryCount + 1));
}

#include "backend/session/LogUtils.h"

#include "app/log/LogManager.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/session/SendLogsCommand.h"
#include "engine/util/Format.h"

void LogUtils::SendLogs() {
    LogManager::Compress([](bool isMade) {
        if (!isMade) return LogManager::LogWarning(LogTag::Debug, "Compression failed.");
        LogManager::LogInfo(LogTag::Debug, "Compression completed. Sending logs to backend...");
        TessarBackendService::Instance().Send(std::make_shared<SendLogsCommand>(
            Format("{0:dd-MM-yy_HH:mm:ss}.zip", DateTime::FromMilliseconds(Time::ReadUtc()))));
    });
}

#include "backend/session/PingCommand.h"

#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/session/LogUtils.h"
#include "data/rewards/DailyBonusService.h"
#include "data/stores/GeneralDao.h"
#include "data/user/UserService.h"
#include "home/prompts/ForcedUpdateUtils.h"
#include "protocol/core/pingRequestMessage.pb.h"
#include "protocol/core/pingResponseMessage.pb.h"

static constexpr int SendLogsBit = 1;
static constexpr int DailyBonusAvailable = 1;

void PingCommand::Fill(Request& request) const { request.set_devicetimezone(Constants::InitialTimeZoneInfo()); }

void PingCommand::Apply(const Reply& reply) {
    LogManager::LogInfo(LogTag::Backend, Format("Ping reply arrived. id: {0}, forced update version: {1}", Id,
                                                reply.forcedupdateversion()));
    if (reply.command() & SendLogsBit) {
        LogManager::LogInfo(LogTag::Backend, "Forced log requested.");
        LogUtils::SendLogs();
    }
    if (const std::string& nickname = reply.nickname(); !nickname.empty())
        UserService::Instance().TakeNicknameFromBackend(nickname == NicknameClearTag ? "" : nickname);
    ForcedUpdateUtils::UpdateForcedUpdateVersion(reply.forcedupdateversion());
    GeneralDao::Instance().SetAvailableMaxLevel(reply.currentmaxlevel());
    DailyBonusService::Instance().InformDailyBonusAvailability(reply.dailybonusstate() == DailyBonusAvailable);
    TessarBackendService::Instance().IsPingNeeded = false;
}

void PingCommand::OnFailure() { TessarBackendService::Instance().IsPingNeeded = true; }

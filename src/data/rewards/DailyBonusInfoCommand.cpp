#include "data/rewards/DailyBonusInfoCommand.h"

#include "data/rewards/DailyBonusService.h"
#include "protocol/core/dailyBonusInfoMessage.pb.h"
#include "protocol/core/dailyBonusInfoResponseMessage.pb.h"

void DailyBonusInfoCommand::Fill(Request& request) const {
    request.set_duration(DailyBonusService::Instance().GetClaimDuration());
}

void DailyBonusInfoCommand::Apply(const Reply& reply) {
    DailyBonusService::Instance().UpdateDailyBonusStatus(reply.dailybonus() == 1);
}

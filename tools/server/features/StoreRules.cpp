#include "protocol/core/dailyBonusInfoMessage.pb.h"
#include "protocol/core/dailyBonusInfoResponseMessage.pb.h"
#include "protocol/core/validatePaymentMessage.pb.h"
#include "protocol/core/validatePaymentResponseMessage.pb.h"
#include "server/core/Feature.h"

namespace StandIn {
using namespace Messages;

/// Accepts every receipt, also a repeated one, and remembers when the daily bonus was claimed.
class StoreRules final : public Feature {
public:
    explicit StoreRules(Server& owner) : Feature(owner) {
        On(&StoreRules::ValidatePayment);
        On(&StoreRules::DailyBonusInfo);
    }

private:
    static constexpr int Genuine = 200;

    void ValidatePayment(Player&, const ValidatePaymentMessage& request, ValidatePaymentResponseMessage& reply) {
        reply.set_result(Genuine);
        reply.set_products(request.productid());
        reply.set_transactions(request.transactionid());
    }

    void DailyBonusInfo(Player& player, const DailyBonusInfoMessage& request, DailyBonusInfoResponseMessage& reply) {
        const int64_t now = server.Now();
        player.lastDailyClaimTime = now - std::clamp<int64_t>(request.duration(), 0, now);
        reply.set_dailybonus(player.LocalDay(player.lastDailyClaimTime) < player.LocalDay(now));
    }
};
REGISTER_FEATURE(StoreRules);

}  // namespace StandIn

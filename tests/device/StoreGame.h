#pragma once

#include "app/platform/Settings.h"
#include "backend/OnlineGame.h"
#include "device/BillingAPIService.h"
#include "device/SalesData.h"
#include "device/billing/LocalStore.h"
#include "protocol/core/validatePaymentMessage.pb.h"
#include "protocol/core/validatePaymentResponseMessage.pb.h"

/// The whole game with a server and the local store.
class StoreGame : public OnlineGame {
protected:
    static const std::string& SmallestPack() { return SalesData::CoinPackages[0].ProductId; }  // 1000 coins
    static size_t Unconsumed() { return LocalStore::UnconsumedPurchases().size(); }

    static Fault Refusal(bool advisesToConsume) {
        return Fault::Edit<Messages::ValidatePaymentResponseMessage>([=](auto& reply) {
            reply.set_result(400);
            reply.set_adviceconsume(advisesToConsume ? 0 : 2);
        });
    }
    static Fault OnPayment(Fault::Kind kind) { return Fault{kind}.For<Messages::ValidatePaymentMessage>(); }

    /// Starts a purchase without the shop's views. Every result is added to `results`.
    void StartPurchase(const std::string& productId = SmallestPack()) {
        BillingAPIService::Instance().StartPurchase(
            productId, "Shop", [this](BillingResult result, const std::string&, bool) { results.push_back(result); });
    }

    std::vector<BillingResult> results;
};

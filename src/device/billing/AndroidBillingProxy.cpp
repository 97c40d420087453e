#include "device/billing/AndroidBillingProxy.h"

#include "device/billing/StringHelper.h"
#include "engine/platform/Bridge.h"

REGISTER_COMPONENT(AndroidBillingProxy);

void AndroidBillingProxy::InitializeBilling(const std::string& publicKey) {
    _nativeProxy =
        std::get<std::shared_ptr<BridgeObject>>(Bridge::CallStatic(FactoryClass, "getBillingProxy", {Name()}));
    _nativeProxy->Call("initializeBilling", {publicKey});
}

void AndroidBillingProxy::QueryInventory(const std::vector<std::string>& productIds) {
    const StringHelper::Elements ids(productIds.begin(), productIds.end());
    _nativeProxy->Call("queryInventory", {StringHelper::ToStringRepresentation(ids)});
}

void AndroidBillingProxy::StartPurchase(const std::string& productId, const std::string& payload) {
    _nativeProxy->Call("startPurchase", {StringHelper::ToStringRepresentation({productId, payload})});
}

void AndroidBillingProxy::ConsumePurchase(const std::string& transactionId) {
    _nativeProxy->Call("consumePurchase", {transactionId});
}

void AndroidBillingProxy::RetryPurchases() { _nativeProxy->Call("retryPurchases"); }

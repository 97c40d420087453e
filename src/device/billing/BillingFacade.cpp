#include "device/billing/BillingFacade.h"

#include "app/platform/Constants.h"
#include "device/billing/AndroidBillingProxy.h"
#include "device/billing/EditorBillingProxy.h"

template <class... Args> static Subscription Forward(Event<Args...>& from, Event<Args...>& to) {
    return from.Subscribe([&to](Args... args) { to.Raise(args...); });
}

BillingFacade::BillingFacade() {
    CreatePlatformSpecificProxy();
    BillingProxy& proxy = *_billingProxy;
    _subscriptions.push_back(
        proxy.OnInitializeResult.Subscribe(std::bind_front(&BillingFacade::InitializeResult, this)));
    _subscriptions.push_back(Forward(proxy.OnPurchaseSuccess, OnPurchaseSuccess));
    _subscriptions.push_back(Forward(proxy.OnPurchaseFail, OnPurchaseFail));
    _subscriptions.push_back(Forward(proxy.OnQueryInventoryResult, OnQueryInventoryResult));
    _subscriptions.push_back(Forward(proxy.OnLog, OnLog));
}

void BillingFacade::CreatePlatformSpecificProxy() {
    SceneObject* const object = Scope()->CreateSceneObject(Format("BillingProxy-{0}", ++_counter));
    constexpr bool hasBridge = Constants::IsAndroid || Constants::IsIOS || Constants::IsStandalone;
    if (hasBridge)
        _billingProxy = object->AddComponent<AndroidBillingProxy>();
    else
        _billingProxy = object->AddComponent<EditorBillingProxy>();
    OnLog.Raise(hasBridge ? "Billing Platform: Android" : "Billing Platform: Editor", false);
}

void BillingFacade::InitializeBilling(const std::string& publicKey) {
    if (_isInitializationDone) return InitializeResult(true, "Already Done.");
    if (_isInitializationInProgress) return InitializeResult(false, "Already waiting for another initialization.");
    OnLog.Raise(Format("Initialization started. Version:{0}", VERSION), false);
    _isInitializationInProgress = true;
    try {
        _billingProxy->InitializeBilling(publicKey);
    } catch (const std::exception& error) {
        InitializeResult(false, error.what());
    }
}

void BillingFacade::InitializeResult(bool result, const std::string& errorMessage) {
    _isInitializationInProgress = false;
    if (result) _isInitializationDone = true;
    OnInitializeResult.Raise(result, errorMessage);
}

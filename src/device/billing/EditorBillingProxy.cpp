#include "device/billing/EditorBillingProxy.h"

#include "device/billing/StringHelper.h"
#include "engine/animation/Tween.h"
#include "engine/util/Encoding.h"

REGISTER_COMPONENT(EditorBillingProxy);

void EditorBillingProxy::InitializeBilling(const std::string&) {
    OnLog.Raise("EditorBillingProxy InitializeBilling. Fake wait: 2s", false);
    const auto answer = [this] {
        NativeCallInitializeResult(StringHelper::ToStringRepresentation({"true", std::nullopt}));
        OnLog.Raise("Editor Proxy Initialized.", false);
    };
    DelayedCall(CALLBACK_DELAY, answer, this);
}

void EditorBillingProxy::QueryInventory(const std::vector<std::string>& productIds) {
    OnLog.Raise("EditorBillingProxy queries inventory. Fake wait: 2s", false);
    StringHelper::Elements answer{"true"};
    for (size_t i = 0; i < productIds.size(); ++i)
        answer.insert(answer.end(), {"p", "EUR", productIds[i], std::to_string(10 * (i + 1))});
    const std::string text = StringHelper::ToStringRepresentation(answer);
    DelayedCall(CALLBACK_DELAY, [this, text] { NativeCallQueryInventoryResult(text); }, this);
}

void EditorBillingProxy::StartPurchase(const std::string& productId, const std::string& payload) {
    OnLog.Raise("EditorBillingProxy StartPurchase. Fake wait: 3s", true);
    AnswerWithPurchase({NewGuidText(), productId, payload}, false);
}

void EditorBillingProxy::ConsumePurchase(const std::string&) {
    OnLog.Raise("EditorBillingProxy ConsumePurchase applied.", true);
}

void EditorBillingProxy::RetryPurchases() {
    OnLog.Raise("EditorBillingProxy RetryPurchases. Fake wait: 3s", false);
    AnswerWithPurchase({"someOldTransactionId", "someOldProductId", "someOldPayLoad"}, true);
}

void EditorBillingProxy::AnswerWithPurchase(BillingPurchase purchase, bool isRetry) {
    purchase.TransactionInfo = "editorinfo";
    purchase.Signature = "signatureInfo";
    const std::string text = StringHelper::ToPurchaseMessage({purchase}, isRetry);
    DelayedCall(CALLBACK_DELAY, [this, text] { NativeCallPurchaseSuccess(text); }, this);
}

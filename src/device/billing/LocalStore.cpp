#include "device/billing/LocalStore.h"

#include "app/platform/Settings.h"
#include "app/scopes/ServiceScope.h"
#include "device/SalesData.h"
#include "device/billing/AndroidBillingProxy.h"
#include "device/billing/StringHelper.h"
#include "engine/core/Application.h"
#include "engine/platform/Files.h"
#include "engine/util/Encoding.h"
#include "engine/util/Json.h"

void LocalStore::InstallIfMissing() {
    if (Bridge::IsInstalled(AndroidBillingProxy::FactoryClass)) return;
    Bridge::Install(AndroidBillingProxy::FactoryClass, std::make_shared<LocalStore>());
}

std::string LocalStore::FilePath() { return Files::PersistentFolder() + "/local_store.json"; }

std::vector<BillingPurchase> LocalStore::UnconsumedPurchases() {
    const Json file = Json::Parse(Files::Read(FilePath()).value_or(""));
    std::vector<BillingPurchase> purchases;
    for (const Json& receipt : file.Items()) {
        const std::string text = receipt.Dump();
        purchases.push_back({.TransactionId = receipt["purchaseToken"].Text(),
                             .ProductId = receipt["productId"].Text(),
                             .Payload = receipt["developerPayload"].Text(),
                             .TransactionInfo = text,
                             .Signature = Md5(text)});  // only a checksum: the stand-in server believes every receipt
    }
    return purchases;
}

static bool Save(const std::vector<BillingPurchase>& purchases) {
    Json receipts = Json::List();
    for (const BillingPurchase& purchase : purchases) receipts.Add(Json::Parse(purchase.TransactionInfo));
    return Files::Write(LocalStore::FilePath(), receipts.Dump(2));
}

/// Returns false if the purchase could not be stored.
static bool AddPurchase(const std::string& productId, const std::string& payload) {
    Json receipt;
    receipt.Set("orderId", "LOCAL." + NewGuidText());
    receipt.Set("productId", productId);
    receipt.Set("developerPayload", payload);
    receipt.Set("purchaseToken", NewGuidText());
    std::vector<BillingPurchase> purchases = LocalStore::UnconsumedPurchases();
    purchases.push_back({.TransactionInfo = receipt.Dump()});
    return Save(purchases);
}

BridgeValue LocalStore::Call(const std::string& method, const BridgeArguments& arguments) {
    const std::string argument = arguments.empty() ? "" : std::get<std::string>(arguments[0]);
    if (method == "getBillingProxy") {
        _receiverName = argument;
        return shared_from_this();
    }
    if (method == "initializeBilling") {
        PostMessage(_receiverName, "NativeCallInitializeResult",
                    StringHelper::ToStringRepresentation({"true", std::nullopt}));
    } else if (method == "queryInventory") {
        QueryInventory(argument);
    } else if (method == "startPurchase") {
        const StringHelper::Elements request = StringHelper::ToObjectsFromStringRepresentation(argument).value();
        ScopeManager::ApplicationScope()->CreateTask(
            Pay(_receiverName, request.at(0).value_or(""), request.at(1).value_or("")));
    } else if (method == "consumePurchase") {
        std::vector<BillingPurchase> purchases = UnconsumedPurchases();
        std::erase_if(purchases, [&](const BillingPurchase& purchase) { return purchase.TransactionId == argument; });
        Save(purchases);
    } else if (method == "retryPurchases") {
        if (const std::vector<BillingPurchase> purchases = UnconsumedPurchases(); !purchases.empty())
            PostMessage(_receiverName, "NativeCallPurchaseSuccess", StringHelper::ToPurchaseMessage(purchases, true));
    } else {
        throw std::invalid_argument("The local store has no method " + method);
    }
    return {};
}

void LocalStore::QueryInventory(const std::string& encodedIds) const {
    const StringHelper::Elements ids = StringHelper::ToObjectsFromStringRepresentation(encodedIds).value();
    StringHelper::Elements answer{"true"};
    for (const std::optional<std::string>& id : ids)
        if (const std::string price = SalesData::DefaultPriceOf(id.value_or("")); !price.empty())
            answer.insert(answer.end(), {"p", "USD", id, price});
    PostMessage(_receiverName, "NativeCallQueryInventoryResult", StringHelper::ToStringRepresentation(answer));
}

Routine LocalStore::Pay(std::string receiverName, std::string productId, std::string payload) {
    const bool isOwned = std::ranges::count(UnconsumedPurchases(), productId, &BillingPurchase::ProductId) > 0;
    co_await Seconds(PaymentSeconds);
    const auto fail = [&](ErrorCode code, const char* message) {
        PostMessage(receiverName, "NativeCallPurchaseFail",
                    StringHelper::ToStringRepresentation({std::to_string(int(code)), message, productId, "false"}));
    };
    const std::string outcome = Settings::Get("local_store");
    if (isOwned)
        fail(ErrorCode::UNKNOWN_ERROR, "The player already owns this product.");
    else if (outcome == "cancel")
        fail(ErrorCode::USER_CANCELLED, "The player cancelled.");
    else if (outcome == "fail" || !AddPurchase(productId, payload))
        fail(ErrorCode::UNKNOWN_ERROR, "The payment failed.");
    else if (outcome == "pending")
        fail(ErrorCode::PURCHASE_PENDING, "The payment is pending.");  // it has cleared by the next replay
    else
        PostMessage(receiverName, "NativeCallPurchaseSuccess",
                    StringHelper::ToPurchaseMessage({UnconsumedPurchases().back()}, false));
}

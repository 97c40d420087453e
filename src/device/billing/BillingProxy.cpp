#include "device/billing/BillingProxy.h"

#include "app/log/LogManager.h"
#include "app/text/TextUtils.h"
#include "device/billing/StringHelper.h"

using Fields = std::vector<std::string>;

static constexpr const char* Unreadable = "Unreadable message.";

void BillingProxy::Describe(Description<BillingProxy>& d) {
    METHOD(NativeCallLog);
    METHOD(NativeCallInitializeResult);
    METHOD(NativeCallPurchaseFail);
    METHOD(NativeCallPurchaseSuccess);
    METHOD(NativeCallQueryInventoryResult);
}

/// Returns nullopt if the text is damaged or has fewer than `count` elements. Missing elements become empty strings.
static std::optional<Fields> ReadFields(std::string_view text, size_t count) {
    const auto elements = StringHelper::ToObjectsFromStringRepresentation(text);
    if (!elements || elements->size() < count) return std::nullopt;
    Fields fields;
    for (const std::optional<std::string>& element : *elements) fields.push_back(element.value_or(""));
    return fields;
}

static std::optional<std::vector<BillingPurchase>> ReadPurchases(std::string_view text) {
    std::vector<BillingPurchase> purchases;
    if (text.empty()) return purchases;
    for (const std::string_view part : TextUtils::Split(text, StringHelper::LIST_DELIMINATOR)) {
        const std::optional<Fields> fields = ReadFields(part, 5);
        if (!fields) return std::nullopt;
        const Fields& f = *fields;
        purchases.push_back({f[0], f[1], f[2], f[3], f[4]});
    }
    return purchases;
}

static std::optional<std::vector<BillingProduct>> ReadProducts(const Fields& fields) {
    std::vector<BillingProduct> products;
    for (size_t i = 1; i + 4 <= fields.size(); i += 4) {
        if (fields[i] != "p") return std::nullopt;
        products.push_back({fields[i + 1], fields[i + 2], fields[i + 3]});
    }
    return products;
}

/// Leaves the text out, since it may hold a receipt.
static void LogUnreadable(const std::string& entryPoint) {
    LogManager::LogError(LogTag::Purchase, entryPoint + " : " + Unreadable);
}

void BillingProxy::NativeCallLog(const std::string& text) {
    const std::optional<Fields> fields = ReadFields(text, 2);
    if (!fields) return LogUnreadable("NativeCallLog");
    OnLog.Raise((*fields)[0], StringHelper::ToBool((*fields)[1]));
}

void BillingProxy::NativeCallInitializeResult(const std::string& text) {
    if (const std::optional<Fields> fields = ReadFields(text, 2))
        return OnInitializeResult.Raise(StringHelper::ToBool((*fields)[0]), (*fields)[1]);
    LogUnreadable("NativeCallInitializeResult");
    OnInitializeResult.Raise(false, Unreadable);
}

void BillingProxy::NativeCallPurchaseFail(const std::string& text) {
    if (const std::optional<Fields> fields = ReadFields(text, 4)) {
        LogManager::LogInfo(LogTag::Purchase, "NativeCallPurchaseFail : " + text);
        const Fields& f = *fields;
        return OnPurchaseFail.Raise(StringHelper::ToErrorCodeFromString(f[0]), f[1], f[2], StringHelper::ToBool(f[3]));
    }
    LogUnreadable("NativeCallPurchaseFail");
    OnPurchaseFail.Raise(ErrorCode::UNKNOWN_ERROR, Unreadable, "", false);
}

void BillingProxy::NativeCallPurchaseSuccess(const std::string& text) {
    const std::vector<std::string_view> parts = TextUtils::Split(text, StringHelper::RETRY_DELIMINATOR);
    if (const auto purchases = ReadPurchases(parts[0]); purchases && parts.size() == 2) {
        LogManager::LogInfo(LogTag::Purchase, Format("NativeCallPurchaseSuccess : {0} purchases", purchases->size()));
        return OnPurchaseSuccess.Raise(*purchases, StringHelper::ToBool(parts[1]));
    }
    LogUnreadable("NativeCallPurchaseSuccess");
    OnPurchaseFail.Raise(ErrorCode::UNKNOWN_ERROR, Unreadable, "", StringHelper::ToBool(parts.back()));
}

void BillingProxy::NativeCallQueryInventoryResult(const std::string& text) {
    const std::optional<Fields> fields = ReadFields(text, 1);
    if (const auto products = fields ? ReadProducts(*fields) : std::nullopt)
        return OnQueryInventoryResult.Raise(StringHelper::ToBool((*fields)[0]), *products);
    LogManager::LogError(LogTag::Purchase, "Can not parse result!:" + text);
    OnQueryInventoryResult.Raise(false, {});
}

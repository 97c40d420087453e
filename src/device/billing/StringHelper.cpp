#include "device/billing/StringHelper.h"

#include "app/text/TextUtils.h"
#include "engine/util/Encoding.h"
#include "engine/util/Numbers.h"
#include "engine/util/Unicode.h"

static constexpr char ElementSeparator = '|';

std::string StringHelper::ToStringRepresentation(const Elements& elements) {
    std::string text;
    for (size_t i = 0; i < elements.size(); ++i) {
        if (i > 0) text += ElementSeparator;
        text += Base64Encode(elements[i].value_or(NULL_REPRESENTATION));
    }
    return text;
}

std::optional<StringHelper::Elements> StringHelper::ToObjectsFromStringRepresentation(std::string_view text) {
    Elements elements;
    for (const std::string_view part : TextUtils::Split(text, ElementSeparator)) {
        const std::optional<std::string> decoded = Base64Decode(part);
        if (!decoded) return std::nullopt;
        elements.push_back(*decoded == NULL_REPRESENTATION ? std::nullopt : decoded);
    }
    return elements;
}

std::string StringHelper::ToPurchaseMessage(const std::vector<BillingPurchase>& purchases, bool isRetry) {
    std::string text;
    for (const BillingPurchase& purchase : purchases) {
        if (!text.empty()) text += LIST_DELIMINATOR;
        text += ToStringRepresentation({purchase.TransactionId, purchase.ProductId, purchase.Payload,
                                        purchase.TransactionInfo, purchase.Signature});
    }
    return text + RETRY_DELIMINATOR + (isRetry ? "true" : "false");
}

bool StringHelper::ToBool(std::string_view text) { return ToLower(text) == "true"; }

ErrorCode StringHelper::ToErrorCodeFromString(std::string_view text) {
    int code = 0;
    const bool isDefined = ParseNumber(text, code) && code >= 0 && code <= int(ErrorCode::PURCHASE_PENDING);
    return isDefined ? ErrorCode(code) : ErrorCode::UNKNOWN_ERROR;
}

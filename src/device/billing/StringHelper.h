#pragma once

#include <optional>
#include <string>
#include <vector>

#include "device/billing/BillingPurchase.h"

/// The text format of the messages between the game and the billing library: Base64 elements joined with "|".
class StringHelper {
public:
    using Elements = std::vector<std::optional<std::string>>;  // nullopt is a missing element

    static constexpr char LIST_DELIMINATOR = '&', RETRY_DELIMINATOR = '#';
    static constexpr const char* NULL_REPRESENTATION = "__null__";

    static std::string ToStringRepresentation(const Elements& elements);
    /// Returns nullopt if an element is not valid Base64. An empty string decodes to one empty element.
    static std::optional<Elements> ToObjectsFromStringRepresentation(std::string_view text);
    /// Builds the message that reports paid purchases.
    static std::string ToPurchaseMessage(const std::vector<BillingPurchase>& purchases, bool isRetry);

    /// Returns true only for "true", in any letter case.
    static bool ToBool(std::string_view text);
    static ErrorCode ToErrorCodeFromString(std::string_view text);
};

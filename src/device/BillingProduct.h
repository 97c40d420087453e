#pragma once

#include <string>

#include "engine/util/Numbers.h"

/// A product as the store offers it to this player.
struct BillingProduct {
    std::string Currency;
    std::string Identifier;
    std::string Price;  // a decimal number, without the currency

    /// Returns 0 if the price is not a number.
    float PriceAsFloat() const {
        float price = 0;
        ParseNumber(Price, price);
        return price;
    }
};

enum class BillingResult {
    None = -1,
    Success = 1,
    MoneyNotTaken,
    Canceled,
    TechnicalProblem,
    PurchaseInProgress,
    PurchasePending,
};

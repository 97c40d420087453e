#pragma once

#include <string>

#include "app/NotBuiltYet.h"

/// The store's catalogue of coin packages and bundles.
class SalesData {
public:
    /// Returns the price shown when the store has not reported one, or an empty string for an unknown product.
    static std::string DefaultPriceOf(const std::string& productId) {
        NOT_BUILT_YET("the catalogue");
        return "";
    }
};

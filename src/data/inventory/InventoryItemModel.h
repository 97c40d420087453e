#pragma once

#include <string>

/// One possession as it can be read: how many there are, and until when they are unlimited.
class InventoryItemModel {
public:
    InventoryItemModel(bool hasUnlimitedType, int amount, int64_t endTime)
        : HasUnlimitedType(hasUnlimitedType), Amount(amount), EndTime(endTime) {}

    const bool HasUnlimitedType;
    const int Amount;
    const int64_t EndTime;  // seconds since 1970, 0 for none

    int GetRemainingTime() const;
    bool IsUnlimited() const;
    /// The remaining time: 59:59, 60:00, 01:00:01.
    std::string ToString() const;
};

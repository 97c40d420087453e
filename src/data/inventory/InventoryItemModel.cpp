#include "data/inventory/InventoryItemModel.h"

#include "app/platform/Constants.h"
#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "engine/util/Numbers.h"

int InventoryItemModel::GetRemainingTime() const {
    return ClampToInt(std::max<int64_t>(0, EndTime - TimeService::Instance().CurrentTimeInSeconds()));
}

bool InventoryItemModel::IsUnlimited() const { return TimeService::Instance().CurrentTimeInSeconds() < EndTime; }

std::string InventoryItemModel::ToString() const {
    const int seconds = GetRemainingTime();
    return seconds <= Constants::OneHourInSeconds ? TimeUtils::ToMinutes(seconds) : TimeUtils::ToHours(seconds);
}

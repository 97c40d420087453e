#include "data/inventory/InventoryUserTypeHelper.h"

#include "app/collections/BitwiseUtils.h"
#include "data/inventory/InventoryService.h"

int InventoryUserTypeHelper::GetUserType(int position, int range) const {
    return int(BitwiseUtils::GetBitRange(InventoryService::Instance().Data(), position, range));
}

void InventoryUserTypeHelper::ChangeUserType(int position, int range, int value) {
    int64_t data = InventoryService::Instance().Data();
    BitwiseUtils::ChangeBitRange(data, position, range, value);
    InventoryService::Instance().SetData(int(data));
}

#pragma once

#include "app/NotBuiltYet.h"
#include "items/obstacles/groups/GroupedItem.h"

class BillboardItem : public GroupedItem {
public:
    static void Describe(Description<BillboardItem>& d) {
        d.Base<GroupedItem>();
        NOT_BUILT_YET("billboards");
    }
    int GroupId() const override { return BillboardGroupId; }

    int BillboardGroupId = 0;
};

#pragma once

#include "app/NotBuiltYet.h"
#include "items/obstacles/groups/GroupedItem.h"

class StoneItem : public GroupedItem {
public:
    static void Describe(Description<StoneItem>& d) {
        d.Base<GroupedItem>();
        NOT_BUILT_YET("stones");
    }
    /// Of its stone.
    bool IsMostDamagedPart() const;
    /// Its burst is the loudest.
    void SetFirstExplodedItem() {}
    int GroupId() const override { return StoneGroupId; }

    int StoneGroupId = 0;
};

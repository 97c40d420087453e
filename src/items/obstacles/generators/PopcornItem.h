#pragma once

#include "app/NotBuiltYet.h"
#include "items/ItemBase.h"

class PopcornItem : public ItemBase {
public:
    static void Describe(Description<PopcornItem>& d) {
        d.Base<ItemBase>();
        NOT_BUILT_YET("popcorn");
    }
    bool IsCollecting = false;
};

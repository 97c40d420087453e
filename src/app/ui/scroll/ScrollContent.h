#pragma once

#include "app/ui/scroll/VerticalScrollableArea.h"

/// What a scrollable area moves.
class ScrollContent : public Component {
public:
    static void Describe(Description<ScrollContent>& d);

    /// Its height.
    virtual float GetSize() const = 0;
    void SetScrollableArea(VerticalScrollableArea* area) { ScrollableArea = area; }
    VerticalScrollableArea* GetScrollableArea() const { return ScrollableArea.Get(); }

protected:
    Ref<VerticalScrollableArea> ScrollableArea;  // set by the area itself
};

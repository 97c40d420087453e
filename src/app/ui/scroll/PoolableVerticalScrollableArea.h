#pragma once

#include "app/ui/scroll/VerticalScrollableArea.h"

/// The window of a pooled list.
class PoolableVerticalScrollableArea final : public VerticalScrollableArea {
public:
    static void Describe(Description<PoolableVerticalScrollableArea>& d);
    void OnCreate() override;

private:
    Subscription _scrolled;
};

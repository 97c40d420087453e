#pragma once

#include "app/ui/scroll/VerticalScrollableArea.h"

/// Also serves as the `TargetMask` of the buttons in its list, which are then hit inside its window only.
class VerticalScrollableMaskArea final : public VerticalScrollableArea {
public:
    static void Describe(Description<VerticalScrollableMaskArea>& d);
    void SetLayer() override { SetTouchLayer(InteractableAllLayerName); }
};

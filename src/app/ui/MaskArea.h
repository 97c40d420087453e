#pragma once

#include "app/ui/touch/InteractableObject.h"

/// The visible part of a masked list, for objects that only receive touch ends. Buttons need a
/// `VerticalScrollableMaskArea`, because this one is never found when a touch starts.
class MaskArea final : public InteractableObject {
public:
    static void Describe(Description<MaskArea>& d);
    bool IsMask() const override { return true; }
    int GetOrder() const override { return 0; }
    void SetLayer() override { SetTouchLayer(InteractableBaseLayerName); }
};

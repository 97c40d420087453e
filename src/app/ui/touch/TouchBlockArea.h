#pragma once

#include "app/ui/Sorting.h"
#include "app/ui/touch/InteractableObject.h"

/// Swallows every touch on what lies below its sorting position.
class TouchBlockArea final : public InteractableObject {
public:
    static void Describe(Description<TouchBlockArea>& d);

    int SortingLayerId = 0, SortingLayerOrder = 0;
    void SetSorting(int layerId, int order) {
        SortingLayerId = layerId;
        SortingLayerOrder = order;
    }

    bool TakesTaps() const override { return false; }
    bool IsTouchPassEnabled() const override { return false; }
    int GetOrder() const override { return SortingLayerUtils::GetRenderOrder(SortingLayerId, SortingLayerOrder); }
    void SetLayer() override { SetTouchLayer(InteractableAllLayerName); }
};

#include "app/ui/touch/TouchBlockArea.h"

REGISTER_COMPONENT(TouchBlockArea);

void TouchBlockArea::Describe(Description<TouchBlockArea>& d) {
    d.Base<InteractableObject>();
    d.Field("SortingLayerId", &TouchBlockArea::SortingLayerId);
    d.Field("SortingLayerOrder", &TouchBlockArea::SortingLayerOrder);
}

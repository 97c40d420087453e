#include "app/ui/touch/TouchBlockArea.h"

REGISTER_COMPONENT(TouchBlockArea);

void TouchBlockArea::Describe(Description<TouchBlockArea>& d) {
    d.Base<InteractableObject>();
    FIELDS(SortingLayerId, SortingLayerOrder);
}

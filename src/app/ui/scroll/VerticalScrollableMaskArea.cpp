/*
 * Registers a scrollable area that describes no further fields.
 */
#include "app/ui/scroll/VerticalScrollableMaskArea.h"

REGISTER_COMPONENT(VerticalScrollableMaskArea);

void VerticalScrollableMaskArea::Describe(Description<VerticalScrollableMaskArea>& d) {
    d.Base<VerticalScrollableArea>();
}

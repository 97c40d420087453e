/*
 * Registers the scrollable mask, described entirely by its base `VerticalScrollableArea`.
 */
#include "app/ui/VerticalScrollableMaskArea.h"

REGISTER_COMPONENT(VerticalScrollableMaskArea);

void VerticalScrollableMaskArea::Describe(Description<VerticalScrollableMaskArea>& d) { d.Base<VerticalScrollableArea>(); }

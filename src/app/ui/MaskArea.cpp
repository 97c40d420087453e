/*
 * Registers the mask component, whose description adds nothing to its base's.
 */
#include "app/ui/MaskArea.h"

REGISTER_COMPONENT(MaskArea);

void MaskArea::Describe(Description<MaskArea>& d) { d.Base<InteractableObject>(); }

/*
 * Registers the default bottom panel as a component with the engine.
 */
#include "level/ui/BottomPanelControllerDefault.h"

REGISTER_COMPONENT(BottomPanelControllerDefault);

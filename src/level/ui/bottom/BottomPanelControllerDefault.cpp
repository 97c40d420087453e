#include "level/ui/bottom/BottomPanelControllerDefault.h"

REGISTER_COMPONENT(BottomPanelControllerDefault);

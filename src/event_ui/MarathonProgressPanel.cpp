/*
 * Registers the `MarathonProgressPanel` component and holds no other code.
 */
#include "event_ui/MarathonProgressPanel.h"

REGISTER_COMPONENT(MarathonProgressPanel);

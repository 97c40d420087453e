#include "event_ui/marathon/MarathonProgressPanel.h"

REGISTER_COMPONENT(MarathonProgressPanel);

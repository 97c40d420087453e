#include "event_ui/EventDisplayPanel.h"

REGISTER_COMPONENT(EventDisplayPanel);

#pragma once

// The whole event catalogue. A file that reports on one subject may include that header alone.

#include "analytics/events/EconomyEvents.h"
#include "analytics/events/LevelEvents.h"
#include "analytics/events/LiveEventEvents.h"
#include "analytics/events/ProfileEvents.h"

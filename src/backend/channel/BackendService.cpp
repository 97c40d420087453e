#include "backend/channel/BackendService.h"

REGISTER_COMPONENT(BackendService);

#include "device/AudioService.h"

REGISTER_COMPONENT(AudioService);

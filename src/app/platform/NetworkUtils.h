#pragma once

#include "engine/platform/Device.h"

class NetworkUtils {
public:
    static bool IsThereConnection() { return Device::Get().network != Reachability::None; }
};

#pragma once

#include "app/NotBuiltYet.h"

/// Attribution: where an installation came from.
class AppsflyerHelper {
public:
    static void StartAppsFlyer() { NOT_BUILT_YET("attribution"); }
    static void UpdateAdditionalData() {}
    static void SendLogin() {}
    static void SendLevelEndEvent(int levelNo) {}
};

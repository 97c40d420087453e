#pragma once

#include <functional>

#include "app/NotBuiltYet.h"

/// The tracking permission, on platforms that ask for one.
class ATTUtils {
public:
    static bool ShouldShowATTPopup() {
        NOT_BUILT_YET("tracking permission");
        return false;
    }
    /// Calls back with any answer.
    static void ShowATTAuthorizationPopup(std::function<void(int)> onResponse) { onResponse(3); }
    static void TrySendATTStatusEvent() {}
};

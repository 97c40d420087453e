#pragma once

#include <functional>

#include "app/NotBuiltYet.h"

/// The notice with terms and privacy links that comes before everything else.
class ConsentUtils {
public:
    static bool NeedConsent() {
        NOT_BUILT_YET("consent notice");
        return false;
    }
    static void ShowConsentPopup(std::function<void()> onAccept) { onAccept(); }
    static void TrySendConsentEvents() {}
};

#pragma once

#include <functional>

#include "app/NotBuiltYet.h"
#include "engine/util/Numbers.h"
#include "engine/platform/Files.h"

/// The notice with terms and privacy links that comes before everything else.
class ConsentUtils {
public:
    static bool NeedConsent() {
        NOT_BUILT_YET("consent notice");
        return false;
    }
    static void ShowConsentPopup(std::function<void()> onAccept) { onAccept(); }
    static void TrySendConsentEvents() {}
    /// Unix milliseconds; 0 while no consent is stored.
    static int64_t GetConsentTimestamp() {
        int64_t timestamp = 0;
        return ParseNumber(Preferences::GetText("ConsentTimestamp"), timestamp) ? timestamp : 0;
    }
};

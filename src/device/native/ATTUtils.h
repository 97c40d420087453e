#pragma once

#include "device/native/NativeCallService.h"

/// The tracking permission, on platforms that ask for one. Android does not.
class ATTUtils {
public:
    static constexpr const char* ATTDescription =
        "Your data will be used to provide you a better and personalized experience.";

    static bool IsATTAvailable();
    static bool ShouldShowATTPopup();
    static ATTAuthorizationStatus GetATTAuthorizationStatus();
    /// Calls back with any answer.
    static void ShowATTAuthorizationPopup(std::function<void(ATTAuthorizationStatus)> onResponseReceived);
    static void OnATTAuthorizationResponseReceived(ATTAuthorizationStatus status);
    /// Reports the status to analytics if it differs from the one reported last.
    static void TrySendATTStatusEvent();
};

#include "device/native/EditorNativeCallService.h"

#include "app/log/LogManager.h"
#include "device/native/ATTUtils.h"
#include "device/native/ConsentUtils.h"

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Native, line); }

void EditorNativeCallService::ShowConsentPopup() {
    Log("Skip consent popup on Editor.");
    ConsentUtils::OnConsentAccepted();
}

void EditorNativeCallService::ShowTrackingAuthorizationPopup() {
    Log("Skip ATT authorization popup on Editor.");
    ATTUtils::OnATTAuthorizationResponseReceived(ATTAuthorizationStatus::Authorized);
}

void EditorNativeCallService::ShowNotificationAuthorizationRequest() {
    Log("Skip notification authorization on Editor.");
}

void EditorNativeCallService::GetRemoteNotificationToken(TokenCallback onTokenReceived) {
    Log("Skip remote notification task on Editor.");
    onTokenReceived("");
}

void EditorNativeCallService::ShowNativeReviewPopup() { Log("Skip native rate us popup task on Editor."); }

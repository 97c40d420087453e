#include "device/native/ATTUtils.h"

#include "analytics/TessarAnalytics.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "engine/platform/Files.h"

static constexpr const char* ATTStatusKey = "ATTStatus";
static constexpr int NeverReported = -1;
static constexpr Version MinATTVersion{14, 5};

static std::function<void(ATTAuthorizationStatus)> onATTAuthorizationResponseReceived;

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Native, line); }

bool ATTUtils::IsATTAvailable() { return Constants::IsIOS && Constants::IOSVersion() >= MinATTVersion; }

bool ATTUtils::ShouldShowATTPopup() {
    if (!IsATTAvailable()) {
        Log("ATT is not available for this device");
        return false;
    }
    const ATTAuthorizationStatus status = GetATTAuthorizationStatus();
    if (status == ATTAuthorizationStatus::NotDetermined) return true;
    Log(Format("ATT status is already set as {0}.", EnumName(status)));
    return false;
}

ATTAuthorizationStatus ATTUtils::GetATTAuthorizationStatus() {
    return NativeCallService::Instance().GetTrackingAuthorizationStatus();
}

void ATTUtils::ShowATTAuthorizationPopup(std::function<void(ATTAuthorizationStatus)> onResponseReceived) {
    Log("Showing ATT authorization popup.");
    onATTAuthorizationResponseReceived = std::move(onResponseReceived);
    NativeCallService::Instance().ShowTrackingAuthorizationPopup();
}

void ATTUtils::OnATTAuthorizationResponseReceived(ATTAuthorizationStatus status) {
    if (const auto callback = std::exchange(onATTAuthorizationResponseReceived, {})) callback(status);
}

void ATTUtils::TrySendATTStatusEvent() {
    if (!IsATTAvailable()) return;
    const int reported = Preferences::GetInt(ATTStatusKey, NeverReported);
    const int status = int(GetATTAuthorizationStatus());
    if (status == reported) return;
    Preferences::SetInt(ATTStatusKey, status);
    Preferences::Save();
    TessarAnalytics::ATTStatusData(std::to_string(status), reported == NeverReported ? "0" : "1");
}

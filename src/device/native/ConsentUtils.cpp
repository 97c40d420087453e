#include "device/native/ConsentUtils.h"

#include "analytics/TessarAnalytics.h"
#include "app/log/LogManager.h"
#include "app/platform/Settings.h"
#include "device/native/NativeCallService.h"
#include "engine/platform/Files.h"
#include "engine/util/Numbers.h"
#include "engine/util/Version.h"

namespace {

constexpr const char* ConsentTimestampKey = "ConsentTimestamp";
constexpr const char* ConsentSendEvtKey = "ConsentSendEvt";
constexpr const char* ConsentPrivacyClickCountKey = "ConsentPrivacyClickCount";
constexpr const char* ConsentTermsClickCountKey = "ConsentTermsClickCount";
constexpr const char* LastConsentPopupShownVersionKey = "LastConsentPopupShownVersion";

// The click ids of the analytics event.
constexpr const char* ConsentAcceptedEvtKey = "0";
constexpr const char* PrivacyLinkClickedEvtKey = "1";
constexpr const char* TermsLinkClickedEvtKey = "2";

constexpr float PopupDelay = 0.5f;  // the loading screen appears first

std::function<void()> onConsentAccept;

Routine WaitAndShowPopup() {
    co_await Seconds(PopupDelay);
    LogManager::LogInfo(LogTag::Native, "Showing consent popup.");
    NativeCallService::Instance().ShowConsentPopup();
}

void CountClick(const char* key) { Preferences::SetInt(key, Preferences::GetInt(key) + 1); }

void SendCountedClicks(const char* key, const char* clickId) {
    for (int count = Preferences::GetInt(key); count > 0; --count) TessarAnalytics::ConsentPopupData(clickId);
    Preferences::Delete(key);
}

}  // namespace

std::string ConsentPopupData::Content(const std::string& regionName) {
    if (regionName == "GB")
        return "Tap OK to accept our Terms of Service & Privacy Policy and confirm you are at least 18 years of age";
    return "Tap OK to accept our\nTerms of Service and Privacy Policy";
}

std::string ConsentPopupData::PrivacyUrl() { return Settings::Get("privacy"); }

std::string ConsentPopupData::TermsUrl() { return Settings::Get("terms"); }

bool ConsentUtils::NeedConsent() {
    Version accepted, current;
    Version::Parse(PrivacyPolicyVersion, current);
    if (Version::Parse(Preferences::GetText(LastConsentPopupShownVersionKey), accepted) && accepted >= current)
        return false;
    ClearConsentKeys();
    return true;
}

void ConsentUtils::ShowConsentPopup(std::function<void()> onAccept) {
    onConsentAccept = std::move(onAccept);
    ScopeManager::ApplicationScope()->CreateTask(WaitAndShowPopup());
}

void ConsentUtils::OnConsentAccepted() {
    const std::string timestamp = std::to_string(Time::ReadUtc());
    Preferences::SetInt(ConsentSendEvtKey, 1);
    Preferences::SetText(LastConsentPopupShownVersionKey, PrivacyPolicyVersion);
    Preferences::SetText(ConsentTimestampKey, timestamp);
    Preferences::Save();
    LogManager::LogInfo(LogTag::User, "Consent timestamp set as " + timestamp + ".");
    // Taken out first: a double tap on the notice must not start the game twice.
    if (const auto onAccept = std::exchange(onConsentAccept, {})) onAccept();
}

void ConsentUtils::OnLinkClicked(const std::string& url) {
    if (url == ConsentPopupData::PrivacyUrl())
        CountClick(ConsentPrivacyClickCountKey);
    else if (url == ConsentPopupData::TermsUrl())
        CountClick(ConsentTermsClickCountKey);
    Preferences::Save();
}

void ConsentUtils::TrySendConsentEvents() {
    SendCountedClicks(ConsentSendEvtKey, ConsentAcceptedEvtKey);
    SendCountedClicks(ConsentPrivacyClickCountKey, PrivacyLinkClickedEvtKey);
    SendCountedClicks(ConsentTermsClickCountKey, TermsLinkClickedEvtKey);
    Preferences::Save();
}

int64_t ConsentUtils::GetConsentTimestamp() {
    int64_t timestamp = 0;
    ParseNumber(Preferences::GetText(ConsentTimestampKey), timestamp);
    return timestamp;
}

void ConsentUtils::ClearConsentKeys() {
    for (const char* key :
         {ConsentTimestampKey, ConsentSendEvtKey, ConsentPrivacyClickCountKey, ConsentTermsClickCountKey})
        Preferences::Delete(key);
    Preferences::Save();
}

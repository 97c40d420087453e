/*
 * Plays the part of an analytics client on a computer: most ids come from the host name, the user
 * id is kept in the preferences, and the advertising id arrives later through a callback.
 */
#include "analytics/client/EditorAnalyticsProxy.h"

#include <unistd.h>

#include "engine/core/Application.h"
#include "engine/platform/Files.h"

REGISTER_COMPONENT(EditorAnalyticsProxy);

static std::string MachineName() {
    char name[256] = {};
    // The last byte stays zero, so a cut-off name still ends properly.
    gethostname(name, sizeof name - 1);
    return name;
}

void EditorAnalyticsProxy::SendEvent(const AnalyticsEvent& event) {
    PostMessage(_objectName, "NativeCallLog", "Event " + event.n + " sent.");
}

std::string EditorAnalyticsProxy::GetAnalyticsUserId() {
    constexpr const char* Key = "Editor_S";
    constexpr int64_t SecondsFromYearOneTo1970 = 62'135'596'800;
    // Created once, then reused. A clock of 5,000 ms gives "62135596805".
    if (!Preferences::Has(Key))
        Preferences::SetText(Key, std::to_string(SecondsFromYearOneTo1970 + Time::ReadUtc() / 1000));
    return Preferences::GetText(Key);
}

void EditorAnalyticsProxy::RequestAdvertisingId() {
    NativeCallLog("Advertising id requested...");
    StartRoutine(AnswerAdvertisingId());
}

Routine EditorAnalyticsProxy::AnswerAdvertisingId() {
    co_await Seconds(3);
    NativeCallAdvertisingIdReceived("test-ad-id-123");
}

std::string EditorAnalyticsProxy::GetDeviceId() { return "Local:" + MachineName(); }
std::string EditorAnalyticsProxy::GetSharedDeviceId() { return "Shared:" + MachineName(); }

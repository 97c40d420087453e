#include "app/scene/FocusService.h"

#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "app/AppHost.h"
#include "app/log/Attempt.h"
#include "app/scene/SceneManager.h"
#include "device/notifications/NotificationService.h"

REGISTER_COMPONENT(FocusService);

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Focus, line); }

template <class F> static void Try(const char* what, F&& step) { Attempt(LogTag::Focus, what, step); }

void FocusService::OnFocusOut() {
    _didFocusOut = true;
    ++FocusCounter;
    LastFocusOutTime = float(Time::Real());
    LastFocusOutUtc = Time::ReadUtc();
    Try("Pausing analytics", [] { AnalyticsCommonDataService::Instance().OnFocusOut(); });
    Try("Setting notifications", [] { NotificationService::Instance().SetGenericNotifications(); });
    OnFocusChanged.Raise(false);
    Log("Game paused - Focus counter: " + std::to_string(FocusCounter));
}

void FocusService::OnFocusIn() {
    if (!std::exchange(_didFocusOut, false)) return;
    ++FocusCounter;
    Log("Game resumed - Focus counter: " + std::to_string(FocusCounter));
    Try("Resuming analytics", [] { AnalyticsCommonDataService::Instance().OnFocusIn(); });
    Try("Clearing notifications", [] {
        NotificationService::Instance().ClearDeliveredNotifications();
        NotificationService::Instance().ClearGenericNotifications();
    });
    Try("Pinging the backend", [] { AppHost::Instance().PingBackend(); });
    Try("Refreshing the scene", [] {
        if (const SceneManager* const scenes = SceneManager::Find(); scenes && scenes->ActiveScene)
            scenes->ActiveScene->OnFocusIn();
    });
    OnFocusChanged.Raise(true);
}

void FocusService::OnQuit() {
    struct CloseLog {
        ~CloseLog() { LogManager::Dispose(); }
    } closeLog;  // closes the log even if a step throws
    Log("Quit from game.");
    ScopeManager::OnQuit();
}

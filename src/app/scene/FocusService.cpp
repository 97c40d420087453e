#include "app/scene/FocusService.h"

#include "app/AppHost.h"
#include "app/log/Attempt.h"
#include "app/scene/SceneManager.h"
#include "app/time/TimeService.h"

REGISTER_COMPONENT(FocusService);

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Focus, line); }

void FocusService::OnFocusOut() {
    _didFocusOut = true;
    ++FocusCounter;
    LastFocusOutTime = float(Time::Real());
    LastFocusOutUtc = Time::ReadUtc();
    AppHost::Instance().OnPause();
    OnFocusChanged.Raise(false);
    Log("Game paused - Focus counter: " + std::to_string(FocusCounter));
}

void FocusService::OnFocusIn() {
    if (!std::exchange(_didFocusOut, false)) return;
    ++FocusCounter;
    Log("Game resumed - Focus counter: " + std::to_string(FocusCounter));
    AppHost::Instance().OnResume();
    Attempt(LogTag::Focus, "Refreshing the scene", [] {
        if (const SceneManager* const scenes = SceneManager::Find(); scenes && scenes->ActiveScene)
            scenes->ActiveScene->OnFocusIn();
    });
    // Only now: the scene doesn't send the progress of an event that has ended, and one may have ended meanwhile.
    TimeService::Instance().Initialize();
    OnFocusChanged.Raise(true);
}

void FocusService::OnQuit() {
    struct CloseLog {
        ~CloseLog() { LogManager::Dispose(); }
    } closeLog;  // closes the log even if a step throws
    Log("Quit from game.");
    ScopeManager::OnQuit();
}

#include "home/pages/StateViews.h"

#include "app/camera/CameraService.h"
#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "app/scene/FocusService.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"
#include "engine/util/Random.h"

REGISTER_COMPONENT(LoadingView);

static constexpr int NetworkCheckWaitTime[] = {5, 10, 20};  // seconds; the last one repeats
static constexpr double QuickFailure = 10;                  // seconds; after a slower reload the waits start anew

void LoadingView::Describe(Description<LoadingView>& d) { FIELD(LoadingAnimation); }

void LoadingView::ShowInternal(bool show) {
    InnerView::ShowInternal(show);
    LoadingAnimation->Show(show);
}

void NetworkCheckView::Describe(Description<NetworkCheckView>& d) { FIELD(Background); }

void NetworkCheckView::Initialize() { Background->SetLocalScale({CameraService::Instance().ScreenWidth, 1}); }

void NetworkCheckView::ShowInternal(bool show) {
    InnerView::ShowInternal(show);  // hiding the object kills the check
    _focusChanged.End();
    if (!show) return;
    if (Time::Real() - _lastReload > QuickFailure) _failedReloads = 0;
    _focusChanged =
        FocusService::Instance().OnFocusChanged.Subscribe(WhileAlive([this](bool focusIn) { OnFocusChange(focusIn); }));
    _networkCheckTask = StartRoutine(WaitAndCheckNetworkLoopTask());
}

void NetworkCheckView::OnFocusChange(bool focusIn) {
    _networkCheckTask.Kill();
    if (!focusIn) return;
    _failedReloads = 0;
    if (TryReload())
        LogManager::LogInfo(_tag, _focusLogLine);
    else
        _networkCheckTask = StartRoutine(WaitAndCheckNetworkLoopTask());
}

Routine NetworkCheckView::WaitAndCheckNetworkLoopTask() {
    float total = 0;
    for (int check = 0;; ++check) {
        const float wait = NextWait(check);
        co_await Seconds(wait);
        total += wait;
        if (TryReload())
            co_return LogManager::LogInfo(_tag, Format("Network available after {0} seconds.", std::lround(total)));
    }
}

float NetworkCheckView::NextWait(int check) {
    const auto waitTime = [](int count) { return float(NetworkCheckWaitTime[std::min(count, 2)]); };
    if (!NetworkUtils::IsThereConnection()) {
        _failedReloads = 0;
        return waitTime(check);
    }
    // The phone has a network, so the server is away, for all phones at once. They must not return in step.
    return waitTime(_failedReloads++) * Random::Number(0.5f, 1);
}

bool NetworkCheckView::TryReload() {
    LogManager::LogInfo(_tag, "Checking network availability.");
    if (!NetworkUtils::IsThereConnection()) return false;
    _lastReload = Time::Real();
    Reload();
    return true;
}

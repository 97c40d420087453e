#include "home/pages/StateViews.h"

#include "app/camera/CameraService.h"
#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "app/scene/FocusService.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"

REGISTER_COMPONENT(LoadingView);

static constexpr int NetworkCheckWaitTime[] = {5, 10, 20};  // seconds; the last one repeats
static constexpr int MaxNetworkChecks = 10;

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
    _focusChanged =
        FocusService::Instance().OnFocusChanged.Subscribe(WhileAlive([this](bool focusIn) { OnFocusChange(focusIn); }));
    _networkCheckTask = StartRoutine(WaitAndCheckNetworkLoopTask());
}

void NetworkCheckView::OnFocusChange(bool focusIn) {
    _networkCheckTask.Kill();
    if (!focusIn) return;
    if (TryReload())
        LogManager::LogInfo(_tag, _focusLogLine);
    else
        _networkCheckTask = StartRoutine(WaitAndCheckNetworkLoopTask());
}

Routine NetworkCheckView::WaitAndCheckNetworkLoopTask() {
    for (int check = 0, total = 0; check < MaxNetworkChecks; ++check) {
        const int wait = NetworkCheckWaitTime[std::min(check, 2)];
        co_await Seconds(wait);
        total += wait;
        if (TryReload()) co_return LogManager::LogInfo(_tag, Format("Network available after {0} seconds.", total));
    }
}

bool NetworkCheckView::TryReload() {
    LogManager::LogInfo(_tag, "Checking network availability.");
    if (!NetworkUtils::IsThereConnection()) return false;
    Reload();
    return true;
}

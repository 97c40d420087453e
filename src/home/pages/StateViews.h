#pragma once

#include "app/log/LogTag.h"
#include "home/pages/InnerView.h"

class LoadingAnimationContainer;

/// The spinner of a page that waits for the server.
class LoadingView final : public InnerView {
public:
    static void Describe(Description<LoadingView>& d);

    Ref<LoadingAnimationContainer> LoadingAnimation;

    void Initialize() override {}

private:
    void ShowInternal(bool show) override;
};

/// Tells the player that there is no connection, and reloads its page when the network is back. It checks with growing
/// waits for as long as it is shown, and at once when the game regains the focus. While reloads fail quickly, the waits
/// go on growing.
class NetworkCheckView : public InnerView {
public:
    static void Describe(Description<NetworkCheckView>& d);

    Ref<SceneObject> Background;

    void Initialize() override;

protected:
    NetworkCheckView(LogTag tag, const char* focusLogLine) : _tag(tag), _focusLogLine(focusLogLine) {}
    virtual void Reload() = 0;

private:
    void ShowInternal(bool show) override;
    void OnFocusChange(bool focusIn);
    Routine WaitAndCheckNetworkLoopTask();
    /// In seconds. `check` counts from 0 since the view was shown.
    float NextWait(int check);
    bool TryReload();

    LogTag _tag;
    const char* _focusLogLine;
    int _failedReloads = 0;  // in a row, each of them quickly
    double _lastReload = 0;
    RoutineHandle _networkCheckTask;
    Subscription _focusChanged;
};

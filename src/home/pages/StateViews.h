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

/// Tells the player that there is no connection, and reloads its page when the network is back. It checks ten times in
/// three minutes, and again whenever the game regains the focus.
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
    bool TryReload();

    LogTag _tag;
    const char* _focusLogLine;
    RoutineHandle _networkCheckTask;
    Subscription _focusChanged;
};

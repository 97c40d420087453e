#pragma once

#include "app/scopes/ServiceScope.h"

/// Handles pause, resume and quit: notifications, a ping, fresh data for the home scene, and the final teardown.
class FocusService final : public Component, public ApplicationScoped<FocusService> {
public:
    static void Describe(Description<FocusService>&) {}

    /// Grows by one with every pause and every resume.
    int FocusCounter = 0;
    /// Real seconds since start, which stand still while the device sleeps.
    float LastFocusOutTime = 0;
    int64_t LastFocusOutUtc = 0;
    Event<bool> OnFocusChanged;

    void OnFocusOut();
    void OnFocusIn();

    void OnCreate() override { RegisterSelf(); }
    void OnPause(bool paused) override { paused ? OnFocusOut() : OnFocusIn(); }
    void OnQuit() override;

private:
    bool _didFocusOut = false;
};

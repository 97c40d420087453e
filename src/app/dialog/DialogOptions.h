#pragma once

/// The standard look of the dimmed backdrop ("modal") behind dialogs.
struct ModalDefaults {
    static constexpr float Alpha = 0.785f;
    static constexpr float Duration = 0.12f;  // seconds
    static constexpr float Delay = 0;
};

struct ShowOptions {
    bool animate = true;
    bool overlay = false;  // leaves the dialog below visible
    // How the backdrop fades in.
    float modalDuration = ModalDefaults::Duration;
    float modalAlpha = ModalDefaults::Alpha;
    float modalDelay = ModalDefaults::Delay;
};

struct CloseOptions {
    bool animate = true;
    /// Shows the dialog below again, or hands the user-flow state back to the scene.
    bool changeUserFlowState = true;
    // How the backdrop fades out. It waits for a dialog that follows at once, so that the screen doesn't flash up
    // between.
    float modalDuration = ModalDefaults::Duration;
    float modalDelay = 0.05f;
};

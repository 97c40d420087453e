#pragma once

#include "app/dialog/DialogBase.h"

/// Base of the full-screen pictures that explain an event once. A tap anywhere closes it and continues. Its body is
/// "UI/Events/EventTutorialBody", with the event's panels as children.
class BaseEventTutorialDialog : public DialogBase {
public:
    /// Pass it to `Show`.
    static constexpr float BackdropAlpha = 0.92156863f;
    static void Describe(Description<BaseEventTutorialDialog>& d);

    Ref<ActionButton> ContinueButton;
    /// Up to three; each pops in with one of the panel sounds.
    std::vector<Ref<SceneObject>> Panels;

    /// The tutorial counts as shown from here on. `onContinue` runs only after the tap.
    void Initialize(std::function<void()> onContinue = {});

protected:
    virtual void SetTutorialShown() = 0;

private:
    void OnContinueButtonPressed();
    void PlaySteps();

    std::function<void()> _onContinue;
    Sequence _steps;
};

#pragma once

#include "tutorials/framework/TutorialDialog.h"

class InteractableObject;
class TouchPassArea;

/// A scripted sequence of steps over the dimmed scene. `TutorialService::StartTutorial` builds it around a new dialog,
/// which the subclass's constructor configures. It is used once.
class TutorialBase : public std::enable_shared_from_this<TutorialBase> {
public:
    explicit TutorialBase(::TutorialDialog& dialog) : TutorialDialog(&dialog) {}
    virtual ~TutorialBase() = default;

    /// For the log.
    virtual std::string GetTutorialName() const = 0;
    virtual void Start() { Show(); }
    virtual void Show() { ShowWith({}); }
    /// Closes the dialog, and with it everything that was created below it.
    virtual void End();

protected:
    /// Builds the first step.
    virtual void HighlightArea() = 0;
    /// Shows the dialog, lets sprite masks cut holes into the backdrop, and calls `HighlightArea`.
    void ShowWith(ShowOptions options);

    /// Runs the tutorial's steps, and ends it if they throw: its dialog would keep all touches for good.
    Routine EndIfItFails(Routine steps);

    // These two are created below the dialog; the caller positions them.
    /// A clear hole in the backdrop, where the sprite's alpha is above the cutoff.
    SpriteMask* CreateHighlightMask(const Asset<Sprite>& sprite, float alphaCutoff);
    /// Passes its touches on to the target. Handlers that the caller adds at once run before the target's.
    TouchPassArea* CreateTouchPassArea(InteractableObject& target, Vec2 size = {1, 1});
    /// Hides the dialog for that long, then shows the tutorial. Don't run it on the dialog, which is inactive
    /// meanwhile.
    Routine WaitAndStartTutorial(float waitTime, Callback<> beforeWait, Callback<> afterWait);

    const Ref<::TutorialDialog> TutorialDialog;
};

#pragma once

#include "tutorials/framework/TutorialBase.h"

class SpriteRenderer;

/// Base of the home scene's tutorials. It is the service's current tutorial from `Start` to `End`.
class HomeTutorial : public TutorialBase {
public:
    using TutorialBase::TutorialBase;

    void Start() override;
    /// Only the first call does anything.
    void End() override;

protected:
    /// Puts back what the tutorial changed, and records that it was shown. It does not run if the scene closes first.
    virtual void OnEnd() = 0;

    /// Runs the routine until the dialog closes. If it throws, the tutorial ends.
    void Run(Routine routine);
    /// Returns a callback that ends the tutorial, and is safe to call after that.
    std::function<void()> EndAction();
    /// Covers the screen with a transparent sprite that takes all touches, until the dialog closes.
    SpriteRenderer& CreateTouchBlocker(const std::string& name);

private:
    bool _hasEnded = false;
};

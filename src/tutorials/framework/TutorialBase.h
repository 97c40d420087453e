#pragma once

#include "tutorials/framework/TutorialDialog.h"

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

    const Ref<::TutorialDialog> TutorialDialog;
};

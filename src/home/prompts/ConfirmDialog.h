#pragma once

#include "app/dialog/DialogBase.h"

/// A yes-or-no question. The question itself is in the template; "UI/ConfirmDialog" is the base for variants. The close
/// button counts as a no.
class ConfirmDialog : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/ConfirmDialog";

    static void Describe(Description<ConfirmDialog>& d);

    Ref<ActionButton> YesButton, NoButton;

    /// Either callback may be empty. It runs after the dialog has begun to close.
    void Initialize(std::function<void()> onYesAction, std::function<void()> onNoAction = {});

    void OnCloseButtonPressed() override { OnNoButton(); }

protected:
    // The user-flow actions that the answers are recorded as.
    virtual UserFlowAction YesAction() const { return UserFlowAction::None; }
    virtual UserFlowAction NoAction() const { return UserFlowAction::None; }
    // A subclass that returns false closes the dialog itself.
    virtual bool CanCloseOnYesButton() const { return true; }
    virtual bool CanCloseOnNoButton() const { return true; }

private:
    void OnYesButton() { Answer(YesAction(), CanCloseOnYesButton(), _onYesAction); }
    void OnNoButton() { Answer(NoAction(), CanCloseOnNoButton(), _onNoAction); }
    void Answer(UserFlowAction action, bool closes, const std::function<void()>& callback);

    std::function<void()> _onYesAction, _onNoAction;
};

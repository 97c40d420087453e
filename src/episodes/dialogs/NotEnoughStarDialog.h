#pragma once

#include "app/dialog/DialogBase.h"

/// Answers a task that the player can't pay for, and offers the next level.
class NotEnoughStarDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/NotEnoughStarDialog";
    static void Describe(Description<NotEnoughStarDialog>& d);

    void Initialize(bool showTaskDialogOnClose);
    UserFlowState FlowState() const override { return UserFlowState::NotEnoughStarDialog; }
    void OnCloseButtonPressed() override;

private:
    void OnContinue();

    Ref<ActionButton> _continueButton;
    bool _showTaskDialogOnClose = false;
};

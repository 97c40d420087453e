/*
 * Declares a prompt with two answers, each handled by a private method that `Initialize` binds to
 * its button, so the button fields must be filled before `Initialize` runs.
 */
#pragma once

#include "home/prompts/PromptDialog.h"

/// Explains notifications before the system asks for its permission.
class PreNotificationDialog final : public PromptDialog {
public:
    static constexpr const char* TemplatePath = "UI/MainScene/Dialog/PreNotificationDialog";
    static void Describe(Description<PreNotificationDialog>& d);

    Ref<ActionButton> AllowButton, DenyButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::PreNotificationDialog; }

private:
    void OnAllowButtonClick();
    void OnDenyButtonClick();
};

#pragma once

#include "app/dialog/DialogBase.h"

class InputField;

/// Lets the player enter a nickname. Opened by `UserService::CheckNickname`; it can't be dismissed.
class SetNicknameDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/SetNicknameDialog";
    static void Describe(Description<SetNicknameDialog>& d);

    Ref<ActionButton> ContinueButton;
    Ref<::InputField> InputField;

    void Initialize(const std::string& triggerReason, std::function<void()> onContinue);
    UserFlowState FlowState() const override { return UserFlowState::SetNicknameDialog; }

private:
    void OnUpdateNickname();
    void OnContinueButtonClick();

    std::string _triggerReason;
    std::function<void()> _onContinue;
};

#pragma once

#include "app/NotBuiltYet.h"
#include "app/dialog/DialogBase.h"

/// Lets the player enter a nickname.
class SetNicknameDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/SetNicknameDialog";
    void Initialize(const std::string& triggerReason, std::function<void()> onContinue) {
        NOT_BUILT_YET("entering a nickname");
    }
};

#pragma once

#include "app/NotBuiltYet.h"
#include "app/dialog/DialogBase.h"

/// Lets the player choose an avatar.
class AvatarSelectDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/AvatarSelectDialog";
    void Initialize(const std::string& triggerReason, std::function<void()> onContinue) {
        NOT_BUILT_YET("choosing an avatar");
    }
};

#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Sends the player to the store page, because the backend no longer serves this version. It can't be closed.
class ForcedUpdateDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/ForcedUpdateDialog";
    static void Describe(Description<ForcedUpdateDialog>& d);

    Ref<ActionButton> UpdateButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::ForcedUpdateDialog; }
};

/// Tells a player who has won the last level that a newer version has more.
class UpdateAvailableDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/UpdateAvailableDialog";
    static void Describe(Description<UpdateAvailableDialog>& d);

    Ref<ActionButton> UpdateButton;

    void Initialize();
};

#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Shown when the board has no move left and shuffling can't create one. The level restarts.
class NoPossibleMovesDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/NoPossibleMovesDialog";
    static void Describe(Description<NoPossibleMovesDialog>& d);
    Ref<ActionButton> RestartButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::NoPossibleMovesDialog; }

private:
    static void OnRestartButtonClicked();
};

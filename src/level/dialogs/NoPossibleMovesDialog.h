#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// The board has no move left and can't be shuffled into one: the level starts anew.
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

#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Asks whether to leave the game.
class GameQuitDialog final : public DialogBase {
public:
    static void Describe(Description<GameQuitDialog>& d);

    Ref<ActionButton> CloseButton, QuitButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::GameQuitDialog; }
    void UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider) override;
};

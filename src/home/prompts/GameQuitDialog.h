/*
 * Declares the dialog behind the back key, whose quit button logs the choice, records it in the
 * statistics and ends the application.
 */
#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Asks whether to leave the game.
class GameQuitDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/GameQuitDialog";
    static void Describe(Description<GameQuitDialog>& d);

    Ref<ActionButton> QuitButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::GameQuitDialog; }
};

#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Asks whether to give up the level. The level goes on behind it until the player does, and may even be won.
class AbstractLevelQuitDialog : public DialogBase {
public:
    static void Describe(Description<AbstractLevelQuitDialog>& d);

    Ref<ActionButton> QuitButton, BackButton;

    virtual void Initialize();
    void Show(bool animate, bool overlay) override;
    void UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider) override;

protected:
    virtual void AssignButtonActions();
    void OnCloseButtonClicked();

private:
    void ReturnToLevel();
    Subscription _levelWon;
};

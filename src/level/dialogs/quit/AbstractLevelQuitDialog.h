#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Asks whether to give up the level. The level goes on behind it until the player does, and may even be won.
class AbstractLevelQuitDialog : public DialogBase {
public:
    static void Describe(Description<AbstractLevelQuitDialog>& d);

    Ref<ActionButton> QuitButton;

    virtual void Initialize();
    void Show(ShowOptions options = {}) override;
    void OnCloseButtonPressed() override;

protected:
    /// Call it when the player has confirmed: from here on no touch closes the dialog or confirms again.
    void IgnoreTouches();

private:
    void ReturnToLevel();
};

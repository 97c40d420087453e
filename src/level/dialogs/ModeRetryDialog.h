#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;

/// Offers another attempt at a party or rescue level, which costs no life. Its close button leads home.
class ModeRetryDialog : public DialogBase {
public:
    static void Describe(Description<ModeRetryDialog>& d);

    Ref<ActionButton> RetryButton;

    /// Opens the retry dialog of the current strategy.
    static void Open();

    void Initialize();
    void OnCloseButtonPressed() override;

protected:
    /// Starts the next attempt, which destroys this dialog.
    virtual void Retry();
};

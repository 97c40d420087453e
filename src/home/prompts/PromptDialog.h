#pragma once

#include "app/dialog/DialogBase.h"

/// Base of the dialogs that ask the player before the system does. They stand on a darker backdrop than usual.
class PromptDialog : public DialogBase {
public:
    void Show(ShowOptions options = {}) override {
        options.modalAlpha = 0.875f;
        DialogBase::Show(options);
    }
};

#pragma once

#include "app/NotBuiltYet.h"
#include "app/dialog/DialogBase.h"

/// Sells more moves when a level has run out of them.
class EgoDialog final : public DialogBase {
public:
    /// Tells whether they were bought, once the dialog is closed.
    void Initialize(std::function<void(bool)> onDialogClosed) { NOT_BUILT_YET("dialog of the extra-moves offer"); }
};

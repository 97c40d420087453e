#pragma once

#include "app/NotBuiltYet.h"
#include "app/dialog/DialogBase.h"
#include "level/dialogs/OutOfLivesDialog.h"

/// Lives that friends and rewards have left for the player.
class InboxDialog final : public DialogBase {
public:
    void Initialize(OutOfLivesDialog::ShownFromType shownFrom) { NOT_BUILT_YET("inbox of lives"); }
};

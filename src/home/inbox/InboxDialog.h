#pragma once

#include "app/NotBuiltYet.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "level/dialogs/OutOfLivesDialog.h"

/// Lives that friends and rewards have left for the player.
class InboxDialog final : public DialogBase {
public:
    static void Open(OutOfLivesDialog::ShownFromType shownFrom) {
        NOT_BUILT_YET("inbox of lives");
        if (const MainSceneUI* const home = MainSceneUI::Find()) home->Panels->ShowComingSoonMessage();
    }
};

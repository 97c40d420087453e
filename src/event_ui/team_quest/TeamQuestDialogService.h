#pragma once

#include "app/NotBuiltYet.h"

/// Opens and closes the team quest's dialogs.
class TeamQuestDialogService {
public:
    /// `onComplete` runs when the dialog has closed, unless it closed because it got no answer.
    static void ShowInfoDialog(std::function<void()> onComplete = {}) { NOT_BUILT_YET("the team quest's dialogs"); }
    static void CloseInfoDialog() {}
    static bool IsQuestDialogOnTop() { return false; }
};

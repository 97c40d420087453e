#pragma once

/// Opens and closes the team quest's dialogs.
class TeamQuestDialogService {
public:
    /// `onComplete` runs when the player has closed the dialog after it has shown the team's state.
    static void ShowInfoDialog(std::function<void()> onComplete = {});
    static void ShowTeamJoinDialog();
    /// The picture that explains the event, over the open dialog.
    static void ShowTutorialDialog(std::function<void()> onContinue = {});
    /// Closes the info dialog at once, with whatever it has opened. The event's result does not count as shown.
    static void CloseInfoDialog();
    /// Returns true for the info dialog and for its question.
    static bool IsQuestDialogOnTop();
};

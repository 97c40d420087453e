#pragma once

#include <functional>

#include "app/UserFlow.h"
#include "engine/core/Routine.h"

struct DuckRaceInfoOptions {
    bool didJustJoin = false;  // the dialog plays the start of the race
    bool isDelayed = false;    // the home task pauses before it opens the dialog
};

/// Opens the race's dialogs, at once or through the home lane.
class DuckRaceDialogHelper {
public:
    /// Does nothing once the race's time is up.
    static void ShowJoinDialog(UserFlowAction action);
    static void ShowInfoDialog(UserFlowAction action, DuckRaceInfoOptions options = {});
    static void ShowTutorialDialog(UserFlowAction action, std::function<void()> onContinue = {});
    /// Lets the opponents swim in, if the info dialog is open.
    static void ShowOpponentsInInfoDialog();
    /// Returns false, after telling the player, if there is no connection.
    static bool CheckConnection();
    /// For a dialog that closes as the next one opens: the home scene is not reported in between.
    static void SkipNextHomeFlowState();
    static Routine WaitUntilGiveLifeAnimationEnded();

    // ---- through the home lane ----
    static void TryShowJoinDialogAutomatically();
    static void ShowJoinDialogAutomatically();
    static void TryShowInfoDialogAutomaticallyForResult();
    static void ShowInfoDialogAutomatically(UserFlowAction action, DuckRaceInfoOptions options);
    /// The display shows the standing before the level, then plays the step.
    static void ShowProgressAtHome();
};

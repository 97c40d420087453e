/*
 * Ties the quit, retry and won dialogs of a labyrinth to their user-flow states, and overrides the
 * few steps in which they differ from the dialogs of other modes.
 */
#pragma once

#include "level/dialogs/ModeRetryDialog.h"
#include "level/dialogs/quit/ModeQuitDialog.h"
#include "level/parties/PartyLevelWonDialog.h"

/// Quitting forfeits the run's gold.
class LabyrinthPartyQuitDialog final : public ModeQuitDialog {
public:
    static void Describe(Description<LabyrinthPartyQuitDialog>& d) { d.Base<AbstractLevelQuitDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::LabyrinthLevelQuitDialog; }

private:
    void AfterQuit() override;
};

/// It has no user-flow state of its own.
class LabyrinthLevelRetryDialog final : public ModeRetryDialog {
public:
    static void Describe(Description<LabyrinthLevelRetryDialog>& d) { d.Base<ModeRetryDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::PuzzleLevelRetryDialog; }
};

class LabyrinthLevelWonDialog final : public CoinPrizeWonDialog {
public:
    static void Describe(Description<LabyrinthLevelWonDialog>& d) { d.Base<CoinPrizeWonDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::LabyrinthLevelWonDialog; }

private:
    // Reads the run's gold anew at each call, so the amount for the dialog and the amount for the
    // home task come from one place.
    int CoinsWon() const override;
    void AnimateReward() override;
    // Hands the coins over to a task of the home scene's flow.
    void AssignContinueAction() override;
};

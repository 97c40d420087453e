/*
 * Fits the shared quit, retry and win dialogs to the puzzle party. Each class reports its own flow
 * state; beyond that, only retrying, the reward animation and the continue action differ from the
 * bases.
 */
#pragma once

#include "level/dialogs/ModeRetryDialog.h"
#include "level/dialogs/quit/ModeQuitDialog.h"
#include "level/parties/PartyLevelWonDialog.h"

class PuzzleLevelQuitDialog final : public ModeQuitDialog {
public:
    /* Builds on the description of AbstractLevelQuitDialog, while the other two dialogs name their
       direct base. */
    static void Describe(Description<PuzzleLevelQuitDialog>& d) { d.Base<AbstractLevelQuitDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::PuzzleLevelQuitDialog; }
};

class PuzzleLevelRetryDialog final : public ModeRetryDialog {
public:
    static void Describe(Description<PuzzleLevelRetryDialog>& d) { d.Base<ModeRetryDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::PuzzleLevelRetryDialog; }

private:
    void Retry() override;
};

class PuzzleLevelWonDialog final : public PartyLevelWonDialog {
public:
    static void Describe(Description<PuzzleLevelWonDialog>& d) { d.Base<PartyLevelWonDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::PuzzleLevelWonDialog; }

private:
    void AnimateReward() override { PlayReward("PuzzleLevelWonAnimation", 120); }
    void AssignContinueAction() override;
};

/*
 * Declares the quit, retry and won dialogs of a reflex level. Each builds on a shared dialog and
 * reports its own user flow state, and two of them override hooks as well.
 */
#pragma once

#include "level/dialogs/ModeRetryDialog.h"
#include "level/dialogs/quit/ModeQuitDialog.h"
#include "level/parties/PartyLevelWonDialog.h"

class ReflexLevelQuitDialog final : public ModeQuitDialog {
public:
    static void Describe(Description<ReflexLevelQuitDialog>& d) { d.Base<AbstractLevelQuitDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::ReflexLevelQuitDialog; }

private:
    void BeforeQuit() override;
};

/* Differs from its base only in the flow state. The prefab comes from GetLevelRetryDialogPath of
   the strategy. */
class ReflexLevelRetryDialog final : public ModeRetryDialog {
public:
    static void Describe(Description<ReflexLevelRetryDialog>& d) { d.Base<ModeRetryDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::ReflexLevelRetryDialog; }
};

/* ReflexPartyWinLevel reveals it by its prefab path once the exit animation has had its time. */
class ReflexLevelWonDialog final : public PartyLevelWonDialog {
public:
    static void Describe(Description<ReflexLevelWonDialog>& d) { d.Base<PartyLevelWonDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::ReflexLevelWonDialog; }

private:
    void AnimateReward() override;
    void AssignContinueAction() override;
};

#pragma once

#include "level/dialogs/LevelWonDialog.h"

/// The won dialog of a league round: shows its trophies in place of the star.
class ChampionsLeagueLevelWonDialog final : public LevelWonDialog {
public:
    static void Describe(Description<ChampionsLeagueLevelWonDialog>& d);

    Ref<Text> TrophyCountText;

    UserFlowState FlowState() const override { return UserFlowState::ChampionsLeagueLevelWonDialog; }
    /// Also when the round has played level 1.
    bool CanOpenMainScene() const override { return true; }

private:
    void PlayPrimaryRewardAnimation() override;
    void AssignContinueAction() override;
};

#pragma once

#include "level/dialogs/LevelWonDialog.h"

/// The won dialog of a league round: shows its trophies in place of the star.
class ChampionsLeagueLevelWonDialog final : public LevelWonDialog {
public:
    static void Describe(Description<ChampionsLeagueLevelWonDialog>& d);

    Ref<Text> TrophyCountText;

    UserFlowState FlowState() const override { return UserFlowState::ChampionsLeagueLevelWonDialog; }
    /// True even for a round on level 1; the main level 1 leads straight to level 2.
    bool CanOpenMainScene() const override { return true; }

private:
    void PlayPrimaryRewardAnimation() override;
    void AssignContinueAction() override;
};

#pragma once

#include "level/dialogs/LevelWonDialog.h"

/// The won dialog of a rescue level: it has the timing of a main level's, but coins only.
class RescueLevelWonDialog final : public LevelWonDialog {
public:
    static constexpr const char* TemplatePath = "UI/RescueLevel/RescueLevelWonDialog";
    static void Describe(Description<RescueLevelWonDialog>& d) { d.Base<LevelWonDialog>(); }

    /// Leaves no room for the display of an event.
    void Initialize() override { AbstractLevelWonDialog::Initialize(); }

private:
    int CoinReward() const override;
    Wait TeletypeDelay() const override { return NextFrame(); }
    void PlayPrimaryRewardAnimation() override;
    void AssignContinueAction() override;
};

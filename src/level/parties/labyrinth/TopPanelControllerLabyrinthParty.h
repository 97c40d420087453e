#pragma once

#include "level/ui/top/AbstractTopPanelController.h"

class LabyrinthStepIndicator;

/// The moves left for the whole labyrinth, its stages on a bar, and the gold collected so far.
class TopPanelControllerLabyrinthParty final : public AbstractTopPanelController {
public:
    static constexpr float ProgressBarWidth = 7.5f;

    static void Describe(Description<TopPanelControllerLabyrinthParty>& d);
    /// The panel of the running labyrinth.
    static TopPanelControllerLabyrinthParty& Current();

    Ref<Text> StageText;
    Ref<SpriteRenderer> ProgressFill;  // its pivot is its left end

    void Initialize() override;
    GoalDisplay* InitializeGoalDisplay(const Data::Level::GoalData&) override { return nullptr; }
    void InitializeCoinDisplay() override;

    void UpdateStageText(int stage);
    /// Shows the current stage. The animation starts at the stage before it.
    void UpdateProgressBarRatio(bool animated);

private:
    float HideOffset() const override { return 5.5f; }
    void InitializeCharacterAnimation() override {}
    void UpdateStepIndicators();
    void SetFill(float ratio);

    std::vector<Ref<LabyrinthStepIndicator>> _labyrinthSteps;
    Tween _progressFillTween;
};

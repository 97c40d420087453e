/*
 * Shows the progress of the run as a bar with one indicator per step, next to the stage number and
 * the run's coins. The indicators are created once, in `Initialize`, and afterwards only change
 * their state. Bar and indicators take the stage from the active run, so it must have advanced
 * before an animated update is asked for. The indicators change when the bar has reached its new
 * width.
 */
#include "level/parties/labyrinth/TopPanelControllerLabyrinthParty.h"

#include "app/resources/ResourcesService.h"
#include "engine/render/SpriteRenderer.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/labyrinth/pieces/LabyrinthStepIndicator.h"
#include "level/ui/top/CoinDisplay.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

REGISTER_COMPONENT(TopPanelControllerLabyrinthParty);

static constexpr Vec2 DisplayPosition{-2.679f, 0.43f};

static const LabyrinthParty& Run() { return *LabyrinthPartyService::Instance().ActiveLabyrinth; }

/// Where that stage stands on the bar, from 0 to 1.
static float RatioOf(int stage) { return Run().StepCount() > 1 ? float(stage) / float(Run().StepCount() - 1) : 1; }

void TopPanelControllerLabyrinthParty::Describe(Description<TopPanelControllerLabyrinthParty>& d) {
    d.Base<AbstractTopPanelController>();
    FIELDS(StageText, ProgressFill);
}

TopPanelControllerLabyrinthParty& TopPanelControllerLabyrinthParty::Current() {
    // The cast throws if another mode's panel is in place, so call this only during a labyrinth.
    return dynamic_cast<TopPanelControllerLabyrinthParty&>(*GamePlaySceneUI::Instance().TopPanelController);
}

void TopPanelControllerLabyrinthParty::Initialize() {
    AbstractTopPanelController::Initialize();
    const auto source =
        ResourcesService::Instance().GetTemplate<LabyrinthStepIndicator>("UI/Party/Labyrinth/LabyrinthStepIndicator");
    const SceneObject& fill = *ProgressFill->Object();
    for (int i = 0; i < Run().StepCount(); ++i) {
        LabyrinthStepIndicator* const step = Instantiate(source, fill.Parent());
        // The indicators use the same ratio as the fill, so the bar ends exactly at the current
        // one. Five steps stand at 0, 0.25, 0.5, 0.75 and 1 of the width, and a single step stands
        // at the end.
        step->Object()->SetLocalPosition(fill.LocalPosition() + Vec3(ProgressBarWidth * RatioOf(i), 0, 0));
        step->Initialize(i + 1);
        _labyrinthSteps.push_back(step);
    }
    InitializeCoinDisplay();
}

void TopPanelControllerLabyrinthParty::InitializeCoinDisplay() {
    // The base has to run first, since the display is fetched right after it.
    AbstractTopPanelController::InitializeCoinDisplay();
    CoinDisplay& coins = *GetCoinDisplay();
    // The old placement isn't kept, so scale and position are set after the change of parent.
    coins.Object()->SetParent(GoalPanelContainer->Parent(), Keep::Nothing);  // moves and shakes with the panel
    coins.Object()->SetLocalScale(0.8f);
    coins.Object()->SetLocalPosition(Vec3(DisplayPosition));
    coins.UpdateCoinSpriteScale(0.82f);
    coins.UpdateCoinSpritePosition(Vec3(0, -0.026f, 0));
}

void TopPanelControllerLabyrinthParty::UpdateStageText(int stage) { StageText->SetText(std::to_string(stage)); }

void TopPanelControllerLabyrinthParty::UpdateProgressBarRatio(bool animated) {
    // A tween still running would go on setting the width against the new value.
    _progressFillTween.Kill();
    const int stage = Run().CurrentStage;
    if (!animated) {
        SetFill(RatioOf(stage));
        return UpdateStepIndicators();
    }
    // Starts from the previous stage, so the stage must be at least 1. With five steps and stage
    // 2, the bar grows from 0.25 to 0.5.
    _progressFillTween = TweenValue(RatioOf(stage - 1), RatioOf(stage), 0.3f, [this](float to) { SetFill(to); }, this);
    _progressFillTween.OnComplete([this] { UpdateStepIndicators(); });
}

void TopPanelControllerLabyrinthParty::SetFill(float ratio) {
    ProgressFill->SetSize({ratio * ProgressBarWidth, ProgressFill->Size().y});
}

void TopPanelControllerLabyrinthParty::UpdateStepIndicators() {
    // When the run is complete, the stage can equal the number of steps. No indicator is current
    // then, and all show as completed.
    const size_t stage = size_t(Run().CurrentStage);
    for (size_t i = 0; i < _labyrinthSteps.size(); ++i) {
        if (i == stage)
            _labyrinthSteps[i]->SetAsCurrentStep();
        else
            _labyrinthSteps[i]->SetCompletionState(i < stage);
    }
}

/*
 * Builds a test level with plane machine targets and the bottom panel that holds the progress bar,
 * since the plain test level creates no interface. The targets reach the level data through the
 * `adjust` hook, so they are written before the board is loaded.
 */
#include "board/PlaneLevel.h"

#include "board/planes/PlaneMachineGeneratorService.h"
#include "engine/assets/Template.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "protocol/level/LevelData.pb.h"

namespace {

TestLevel::Options WithTargets(std::vector<int> targets, TestLevel::Options options) {
    // The targets replace the -1 that `WriteLevel` puts there. The caller's own `adjust` runs
    // afterwards and can still override them.
    options.adjust = [targets = std::move(targets), adjust = std::move(options.adjust)](Data::Level::LevelData& level) {
        level.mutable_planemachinetargets()->Assign(targets.begin(), targets.end());
        if (adjust) adjust(level);
    };
    return options;
}

}  // namespace

PlaneLevel::PlaneLevel(std::string_view picture, std::vector<int> targets, Options options)
    : TestLevel(picture, WithTargets(std::move(targets), std::move(options))) {
    auto& panel = GamePlaySceneUI::Instance().BottomPanelController;
    panel = Instantiate(LoadTemplate<AbstractBottomPanelController>("UI/GamePlay/GamePlayBottomPanel"),
                        GamePlaySceneUI::Scope()->ScopeObject());
    panel->Initialize();
}

PlaneProgressBarController& PlaneLevel::Bar() const {
    return *GamePlaySceneUI::Instance().PlaneProgressBarController();
}

void PlaneLevel::AddPoints(int points) {
    PlaneMachineGeneratorService::Instance().AddScore({}, points, 0, false);
    Bar().PlayProgressBarFillSequence();
}

void PlaneLevel::RunIntoFlight(float seconds) {
    // The wait for a plane ends after 10 seconds; `seconds` is counted from its start, not from
    // the call.
    if (!Engine().StepUntil([] { return PlaneMachineGeneratorService::Instance().GeneratingPlaneMachine(); }, 10))
        throw std::logic_error("no plane has started");
    Engine().StepSeconds(seconds);
}

/*
 * Start conditions that read the level's live state, such as the moves done, the matches on the
 * board and the plane's bar, and change nothing.
 */
#include "tutorials/level/LevelTutorialConditions.h"

#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/bottom/PlaneProgressBarController.h"

bool MatchTutorialCondition::CheckTriggerCondition() const { return LevelMoveService::Instance().MovesDone == 0; }
bool BombMatchTutorialCondition::CheckTriggerCondition() const { return LevelMoveService::Instance().MovesDone == 2; }

// `matchState` is a bit mask. Needs at least one move done and two left, so with a single move
// left the answer is no.
static bool CanTeach(int matchState) {
    const StateService& state = StateService::Instance();
    const LevelMoveService& moves = LevelMoveService::Instance();
    return !state.InputLock.IsLocked() && (state.MatchState & matchState) && moves.MovesDone > 0 &&
           moves.MovesLeft() > 1;
}

bool SpecialComboTutorialCondition::CheckTriggerCondition() const {
    return CanTeach(MatchState::SpecialItemComboExist);
}
bool SpecialItemTriggerTutorialCondition::CheckTriggerCondition() const {
    return CanTeach(MatchState::SpecialItemExist);
}

bool PlaneProgressTutorialCondition::CheckTriggerCondition() const {
    const PlaneProgressBarController* const bar = GamePlaySceneUI::Instance().PlaneProgressBarController();
    return bar && bar->LogicalRatio() > 0;
}

// The ratio alone isn't enough: at 0 the condition still holds while a plane is due or waits to be
// placed.
bool PlaneTriggerTutorialCondition::CheckTriggerCondition() const {
    const PlaneProgressBarController* const bar = GamePlaySceneUI::Instance().PlaneProgressBarController();
    return bar && (bar->LogicalRatio() > 0 || bar->IsReadyToGeneratePlane() || bar->WaitingPlanePlacement());
}

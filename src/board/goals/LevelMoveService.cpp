/*
 * Works out the moves left from a limit and the moves done, and shows them. Running out disables
 * the settings menu and locks the input, and adding moves reverses both.
 */
#include "board/goals/LevelMoveService.h"

#include "board/StateService.h"
#include "items/character/CharacterAnimationService.h"
#include "level/GamePlaySceneUI.h"
#include "level/strategies/LevelStrategyService.h"

static constexpr int CriticalMoveCount = 3;

void LevelMoveService::Initialize(int move, int movesDone) {
    _levelMove = move;
    _shouldCheckMovesLeft = LevelStrategyService::Instance().ShouldCheckMovesLeft();
    MovesDone = movesDone;
    UpdateMove();
}

void LevelMoveService::UpdateMove() { GamePlaySceneUI::Instance().SetMoveCountText(MovesLeft()); }

void LevelMoveService::TriggerMove() {
    ++MovesDone;
    UpdateMove();
    if (!_shouldCheckMovesLeft) return;
    // With 20 moves, this is called after the 17th move and after each later one.
    if (MovesLeft() <= CriticalMoveCount) CharacterAnimationService::Instance().OnCriticalMoveCountLeft();
    if (MovesLeft() >= 1) return;
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    StateService::Instance().InputLock.Increase();
}

void LevelMoveService::AddEgoMoves(int amount) {
    _levelMove += amount;
    UpdateMove();
    // Releases the lock taken by `TriggerMove`, so call this only after the moves have run out.
    StateService::Instance().InputLock.Decrease();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(true);
}

bool LevelMoveService::CanConvertRemainingMovesToScores() const {
    return AreMovesLeft() && LevelStrategyService::Instance().ShouldCheckMovesLeft();
}

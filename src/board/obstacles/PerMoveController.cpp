/*
 * Turns a valid move into one pending action, which `Update` runs once the board allows it. An
 * action still pending at the next move runs then, before the new one is queued.
 */
#include "board/obstacles/PerMoveController.h"

#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "level/GamePlayArea.h"

PerMoveControllerBase::PerMoveControllerBase(int updateOrder) : _updateOrder(updateOrder) {
    // Registration may read `GetUpdateOrder`, so `_updateOrder` must be set by now.
    RegisterWithGameManager();
    if (const auto& playArea = Level::Instance().Grid->GamePlayArea)
        _beforeValidMove = playArea->OnBeforeValidMove.Subscribe([this] { OnBeforeValidMove(); });
}

void PerMoveControllerBase::OnBeforeValidMove() {
    if (!IsActive()) return;
    if (_isPending) Act();
    _isPending = true;
}

void PerMoveControllerBase::Update() {
    if (!_isPending || !IsActive()) return;
    const StateService& state = StateService::Instance();
    if (state.LogicLock.IsLocked() || (WaitsForFalls() && state.FallExist)) return;
    Act();
    _isPending = false;
}

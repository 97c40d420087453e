#pragma once

#include "app/scopes/ServiceScope.h"

/// Counts the moves of one attempt. A move is a tap that plays a group or a special item; boosters cost none.
class LevelMoveService final : public LevelSessionScoped<LevelMoveService> {
public:
    void Initialize(int move, int movesDone = 0);

    int MovesDone = 0;
    /// Means nothing in a rescue level, nor where the strategy's `ShouldCheckMovesLeft` is false: there it is close to
    /// 999, or below zero.
    int MovesLeft() const { return _levelMove - MovesDone; }
    bool AreMovesLeft() const { return !_shouldCheckMovesLeft || MovesLeft() > 0; }
    bool CanConvertRemainingMovesToScores() const;

    /// Counts one valid move. The last one locks the input until `AddEgoMoves` or the end of the attempt.
    void TriggerMove();
    /// Adds the moves bought at the out-of-moves offer.
    void AddEgoMoves(int amount);
    /// Shows the moves left.
    void UpdateMove();

private:
    int _levelMove = 0;
    bool _shouldCheckMovesLeft = true;
};

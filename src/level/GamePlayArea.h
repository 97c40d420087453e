#pragma once

#include "app/ui/touch/InteractableObject.h"

class Cell;

/// Covers the board and routes every tap to the selected booster or to the match under the finger.
class GamePlayArea final : public InteractableObject {
public:
    static void Describe(Description<GamePlayArea>& d) { d.Base<InteractableObject>(); }
    GamePlayArea() { IsCostly = true; }  // a tap takes a move

    Event<> OnBeforeValidMove;  // right before a playable tap is executed
    Event<> OnValidMove;        // right after

    Cell* GetTouchedCell(Vec2 worldPosition) const;
    void CellClicked(Cell& cell);

    int GetOrder() const override;
    void SetLayer() override;
    void OnStart() override;

private:
    void CacheTouchPositionForSwipeCheck(Vec2 position);
    void Invoke(Vec2 position);
    void CheckUserPerformedSwipe(Vec2 position);
    void PlayWrongMove(class ItemBase& item);

    Cell* _touchStartCell = nullptr;
};

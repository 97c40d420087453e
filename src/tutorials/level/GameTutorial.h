#pragma once

#include "tutorials/dialogs/DefaultTutorialDialog.h"
#include "tutorials/level/LevelTutorial.h"

/// A tutorial in which Orvo speaks from the top panel, above a lighter backdrop. It starts without hand, arrow and
/// continue button.
class GameTutorial : public LevelTutorial {
public:
    static constexpr float ModalBackdropAlpha = 0.65f;

    GameTutorial(DefaultTutorialDialog& dialog, TutorialSizeState size, Action onComplete = {});

    void Show() override;

protected:
    void CleanUp() override;

    void ShowHandOn(GridPoint cell) { Dialog->ShowTutorialHand(true, HandPositionOn(cell), false); }
    void HideHand() { Dialog->ShowTutorialHand(false, {}, false); }
    void ShowContinueButton(Action onContinue);
    /// Clears the screen for the move that the player has just made, and returns with `text` showing once the board is
    /// at rest.
    Routine WatchMoveAndSay(std::string text);

    const Ref<DefaultTutorialDialog> Dialog;

private:
    bool _isShown = false;
};

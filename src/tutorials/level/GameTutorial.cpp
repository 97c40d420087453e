#include "tutorials/level/GameTutorial.h"

#include "app/dialog/ModalBackdropService.h"
#include "items/character/CharacterAnimationService.h"

static constexpr Vec2 SpeechOffset{0.76f, -2.74f};  // from Orvo
static constexpr float StepFadeDuration = 0.1f;

GameTutorial::GameTutorial(DefaultTutorialDialog& dialog, TutorialSizeState size, Action onComplete)
    : LevelTutorial(dialog, std::move(onComplete)), Dialog(&dialog) {
    dialog.SetModalBackdropAlpha(ModalBackdropAlpha);
    dialog.SetSpeechDialogPosition(SpeechOffset.x, SpeechOffset.y);
    dialog.Initialize(size);
    dialog.ShowContinueButton(false);
    dialog.ShowTrianglePiece(true);
    HideHand();
}

void GameTutorial::Show() {
    _isShown = true;
    LevelTutorial::Show();
    LiftOrvo();
    CharacterAnimationService::Instance().OnTutorialStarted();
}

void GameTutorial::CleanUp() {
    if (_isShown) CharacterAnimationService::Instance().OnTutorialEnded();
}

void GameTutorial::ShowContinueButton(Action onContinue) {
    Dialog->ShowContinueButton(true);
    Dialog->SetContinueButtonAction(WhileRunning(std::move(onContinue)));
}

Routine GameTutorial::WatchMoveAndSay(std::string text) {
    DestroyTemporaryObjects();
    ModalBackdropService::Instance().FadeOut(StepFadeDuration);
    Dialog->ShowDialog(false);
    HideHand();
    co_await NextFrame();  // the tap has yet to reach the board

    SetInputLock(true);
    co_await While(IsBoardBusy);
    SetInputLock(false);

    ModalBackdropService::Instance().FadeIn(StepFadeDuration);
    Dialog->ShowDialog(true);
    Dialog->SetTutorialText(text);
}

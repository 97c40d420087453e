#include "tutorials/level/InGamePrelevelBoosterTutorial.h"

#include "app/dialog/ModalBackdropService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/BorderBuilder.h"
#include "board/grid/Grid.h"
#include "items/ItemType.h"
#include "level/GamePlaySceneUI.h"

static constexpr int BackdropOrder = 100;  // above the panel, but below its plane button
static constexpr float FadeDuration = 0.12f;
static constexpr float HandRotation = 100;  // it comes from above, since the panel is at the bottom of the screen
static constexpr int FirstOpenRow = 3, LastOpenRow = 5;

InGamePrelevelBoosterTutorial::InGamePrelevelBoosterTutorial(DefaultTutorialDialog& dialog, Action onComplete)
    : GameTutorial(dialog, TutorialSizeState::NormalSpeech, std::move(onComplete)),
      _panelController(GamePlaySceneUI::Instance().PrelevelBoosterPanelController) {
    dialog.ShowDialog(false);
}

Routine InGamePrelevelBoosterTutorial::WaitUntilPanelSequenceEnds() {
    SetInputLock(true);
    co_await While([this] { return _panelController->IsPlayingPanelSequence(); });
    SetInputLock(false);
    ShowIfItFits();
}

// The panel stays closed on a board without room for a booster.
bool InGamePrelevelBoosterTutorial::FitsLevel() const { return _panelController->Object()->IsActive(); }

void InGamePrelevelBoosterTutorial::HighlightArea() {
    Dialog->ShowDialog(true);
    Dialog->SetTutorialText("You can start the level with these boosters!");
    Dialog->ShowTutorialHand(true, _panelController->GetButtonPosition(ItemType::PlaneMachineItem));
    Dialog->HandTransform->SetRotation(HandRotation);
    ModalBackdropService::Instance().SetSorting(SortingLayerUtils::TutorialLayerId, BackdropOrder);
    _panelController->EnableBackgroundClickListener(false);
    _panelController->SetTutorialMode(true, WhileRunning([this] { Run(WaitUntilSpecialItemPlacement()); }));
    _panelController->SetPlaneButtonFreeForTutorial();
}

Routine InGamePrelevelBoosterTutorial::WaitUntilSpecialItemPlacement() {
    ModalBackdropService::Instance().FadeOut(FadeDuration);
    _panelController->SetTutorialMode(false, {});
    _panelController->SetPlaneButtonDefaultForTutorial();
    _panelController->EnableButtons(false);
    Dialog->ShowDialog(false);
    HideHand();
    co_await While([] { return StateService::Instance().InputLock.IsLocked(); });
    ShowSecondScreen();
}

void InGamePrelevelBoosterTutorial::ShowSecondScreen() {
    const Action end = WhileRunning([this] { End(); });
    ModalBackdropService& backdrop = ModalBackdropService::Instance();
    backdrop.SetSorting(SortingLayerUtils::TutorialLayerId, 0);
    backdrop.FadeIn(FadeDuration);
    backdrop.AssignOnClickAction(end);
    Dialog->ShowDialog(true);
    Dialog->SetTutorialText("You can continue adding\npower-ups until your first move!");
    Dialog->SetTutorialTextFontSize(4.1f);  // two lines
    ShowContinueButton(end);
    _panelController->EnableButtons(true);
    _panelController->SetTutorialMode(true, end);
    KeepTemporary(BorderBuilder::Instance().CreateBorderMask());
    for (const GridPoint cell : Block({0, FirstOpenRow}, {Level::Instance().Grid->Width - 1, LastOpenRow}))
        PassTouches(cell, end);
}

void InGamePrelevelBoosterTutorial::CleanUp() {
    ModalBackdropService::Instance().Hide();  // a fade would darken the board, which shows through until now
    ModalBackdropService::Instance().SetSorting(SortingLayerUtils::GameplayCellLayerId, 0);
    _panelController->SetTutorialMode(false, {});
    _panelController->SetPlaneButtonDefaultForTutorial();
    _panelController->EnableButtons(true);
    _panelController->EnableBackgroundClickListener(true);
    GameTutorial::CleanUp();
}

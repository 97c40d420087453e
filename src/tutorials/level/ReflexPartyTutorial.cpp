/*
 * Guides two taps on fixed blocks of cells. The first tap starts a routine that clears step one,
 * pauses, then starts the countdown and lights the larger block; a tap there ends the tutorial.
 * One shadow object serves both steps and is only hidden in between.
 */
#include "tutorials/level/ReflexPartyTutorial.h"

#include "board/grid/BorderBuilder.h"
#include "level/parties/reflex/LevelReflexPartyTutorialService.h"
#include "level/ui/top/AbstractTopPanelController.h"

static constexpr Vec3 InfoPosition{0, -3.25f, 0}, ArrowOffset{-2.7f, -1.75f, 0};
static constexpr float ArrowRotation = 315, CountdownSeconds = 8;
static constexpr float ShadowAlpha = 0.8f;  // the border's floor is opaque, and would hide the cubes altogether

ReflexPartyTutorial::ReflexPartyTutorial(ReflexPartyTutorialDialog& dialog) : LevelTutorial(dialog), _dialog(&dialog) {
    dialog.SetModalBackdropAlpha(0);
    dialog.SetDialogPosition({0, -4.59f, 0});
}

void ReflexPartyTutorial::HighlightArea() {
    _borderShadow = BorderBuilder::Instance().CreateBorderShadow(ShadowAlpha, {SortingLayerUtils::TutorialLayerId, 2});
    HighlightCells(_step1Cells, [this] { Run(WaitAndPlayStep2()); });
    // The first cell is (3, 5) and cells are one unit apart, so half a unit more puts the hand
    // between columns 3 and 4.
    _dialog->ShowTutorialHand(true, HandPositionOn(_step1Cells.front()) + Vec3(0.5f, 0, 0));
    _dialog->ShowMatchInfoDialog(true, "Tap the right color to \nfill the bar!", InfoPosition);
}

Routine ReflexPartyTutorial::WaitAndPlayStep2() {
    DestroyTemporaryObjects();
    _borderShadow->SetActive(false);
    _dialog->ShowTutorialHand(false);
    _dialog->ShowMatchInfoDialog(false);
    co_await Seconds(0.75f);

    _dialog->ShowMatchInfoDialog(true, "Catch the background color before time runs out!", InfoPosition);
    if (auto* const reflex = dynamic_cast<LevelReflexPartyTutorialService*>(&LevelReflexPartyService::Instance()))
        reflex->PlayFakeCountdown(CountdownSeconds);
    // A tap may end the tutorial during the wait below; Close then kills this routine, and no
    // arrow appears.
    HighlightCells(_step2Cells, [this] { End(); });
    _borderShadow->SetActive(true);
    co_await Seconds(0.85f);

    _dialog->ShowTutorialArrow(true, TopPanel().Object()->Position() + ArrowOffset, ArrowRotation);
}

void ReflexPartyTutorial::CleanUp() {
    // Null if the tutorial closed before HighlightArea. The shadow isn't among the temporary
    // objects, so it is destroyed here.
    if (_borderShadow) Destroy(_borderShadow.Get());
}

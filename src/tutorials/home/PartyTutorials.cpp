/*
 * Introduces the parties in two steps: an arrow at the party button, then a text and a hand at an
 * entry of the opened list. Both tutorials change shared state in `HighlightArea` and put it back
 * in `OnEnd`. In the list, `Play` runs `Introduce`, opens the entry's button to the player and
 * then watches until there is nothing left to point at. The entry can vanish during a wait, so it
 * is tested again afterwards.
 */
#include "tutorials/home/PartyTutorials.h"

#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/log/LogManager.h"
#include "app/ui/Sorting.h"
#include "episodes/HomeAccess.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/parties/list/NewPartyCard.h"
#include "home/parties/list/PartyDialog.h"
#include "home/parties/list/PlayablePartyEntry.h"
#include "tutorials/dialogs/DefaultTutorialDialog.h"

static constexpr Vec3 ArrowOffset{0, -2.41f, 0}, HandOffset{0, -0.2f, 0};
static constexpr float TextOffsetY = -4;
static constexpr float ModalAlpha = 0.675f, ModalFadeDuration = 0.3f;
static constexpr float TextDelay = 0.75f, HandDelay = 1;

// ---- the button ----

PartyButtonTutorial::PartyButtonTutorial(DefaultTutorialDialog& dialog)
    : HomeTutorial(dialog), _defaultTutorialDialog(&dialog) {
    dialog.ShowDialog(false);
}

void PartyButtonTutorial::HighlightArea() {
    Panels& panels = Home::GetPanels();
    panels.SetPartyButtonSortingLayer(SortingLayerUtils::TutorialLayerId);
    // The tutorial ends first, so the button has its normal layer, action and lock check back
    // before the default action runs.
    panels.AssignPartyButtonAction([end = EndAction()] {
        end();
        Home::GetPanels().PartyButtonDefaultAction(true);
    });
    panels.AssignPartyButtonLockCheck([] { return false; });
    _defaultTutorialDialog->ShowTutorialArrow(true, panels.PartyButton->GetTargetPosition() + ArrowOffset);
}

void PartyButtonTutorial::OnEnd() {
    Panels& panels = Home::GetPanels();
    panels.SetPartyButtonSortingLayer(SortingLayerUtils::UiLayerId);
    panels.AssignPartyButtonDefaultAction();
    panels.AssignPartyButtonLockCheck(Panels::ButtonDefaultLockCheck);
}

// ---- the list ----

PartyDialogTutorial::PartyDialogTutorial(DefaultTutorialDialog& dialog)
    : HomeTutorial(dialog), _defaultTutorialDialog(&dialog) {
    dialog.ShowDialog(false);
    dialog.ShowContinueButton(false);
    dialog.ShowTrianglePiece(false);
}

void PartyDialogTutorial::HighlightArea() {
    // The shared backdrop stays below the list. This tutorial dims the list later, with a sprite of its own.
    ModalBackdropService::Instance().SetSorting(SortingLayerUtils::DialogLayerId, -1);
    // The tutorial's own dialog is the current one by now, so the list is the one before it. The
    // cast gives null for any other kind of dialog.
    _partyDialog = dynamic_cast<PartyDialog*>(DialogService::Instance().PreviousDialog());
    if (!_partyDialog) return Skip("There is no active party dialog, skipping party tutorial.");
    _entry = _partyDialog->GetFirstActivePartyEntry();
    if (!_entry) return Skip("There are no active party entries, skipping party tutorial.");
    if (_entry->NewPartyCard->IsClosed()) return Skip("The first party is still covered, skipping party tutorial.");
    _partyDialog->EnableTutorial(true);
    _entry->ShowRemainingTime(false);
    Run(Play());
}

// Goes through `End`, so `OnEnd` also runs for a tutorial that never got going. Its null tests
// cover that case.
void PartyDialogTutorial::Skip(const std::string& reason) {
    LogManager::LogWarning(LogTag::Tutorial, reason);
    End();
}

Routine PartyDialogTutorial::Play() {
    co_await Introduce();
    // If the entry went during the introduction, no hand is shown, the condition below is false
    // and the tutorial ends.
    if (_entry) {
        _defaultTutorialDialog->ShowTutorialHand(true, _entry->PlayButtonPosition() + HandOffset);
        _entry->EnableTutorialMode(true, EndAction());
        _partyDialog->EnableTutorial(false);
    }
    // The button may never start a level: its party can end, and a player who lacks coins is sent to the shop.
    co_await While([this] { return _entry && DialogService::Instance().CurrentDialog() == TutorialDialog.Get(); });
    End();
}

Routine PartyDialogTutorial::Introduce() {
    // Held until this routine returns, early or not, so the input is free again before `Play`
    // shows the hand.
    const LockHold input = Home::UILock().Hold();
    co_await Seconds(TextDelay);
    if (!_entry) co_return;
    DefaultTutorialDialog& dialog = *_defaultTutorialDialog;
    dialog.SetDialogSize(3);
    // With the play button at y = 2 the text goes to y = -2.
    dialog.SetDialogPosition({0, _entry->PlayButtonPosition().y + TextOffsetY, 0});
    dialog.SetTutorialText("Party unlocked!\nTry new game modes without\nlosing lives. Have fun!");
    dialog.ShowDialog(true);
    FadeTo(&CreateTouchBlocker("TutorialModalBackdrop"), ModalAlpha, ModalFadeDuration).SetEase(Ease::OutQuad);
    // The hand comes 1.75 seconds after the start: 0.75 before the text and 1 after it, by when
    // the fade of 0.3 is over.
    co_await Seconds(HandDelay);
}

void PartyDialogTutorial::OnEnd() {
    if (_partyDialog) _partyDialog->EnableTutorial(false);
    if (!_entry) return;
    _entry->EnableTutorialMode(false);
    _entry->ShowRemainingTime(true);
}

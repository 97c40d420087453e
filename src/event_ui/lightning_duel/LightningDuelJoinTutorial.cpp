/*
 * Fills in the prize text of the rules dialog and runs the tutorial that points an arrow at the
 * info dialog's action button. Show remembers the dialog that was open before the tutorial's own
 * and registers the tutorial as the current one. HighlightArea starts the pointing routine, or
 * ends the tutorial at once if there is no info dialog. A press of the button and the
 * disappearance of the info dialog both lead to End, which records the tutorial as shown.
 */
#include "event_ui/lightning_duel/LightningDuelJoinTutorial.h"

#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/input/InputManager.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "event_ui/lightning_duel/LightningDuelInfoDialog.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "tutorials/MainTutorialService.h"
#include "tutorials/dialogs/DefaultTutorialDialog.h"

REGISTER_COMPONENT(LightningDuelTutorialDialog);

static constexpr Vec3 ArrowOffset{3.2f, 0, 0};
static constexpr float ArrowRotation = 90, ArrowScale = 0.9f;
static constexpr double ArrowDelay = 0.75;

void LightningDuelTutorialDialog::Describe(Description<LightningDuelTutorialDialog>& d) {
    d.Base<BaseEventTutorialDialog>();
    FIELD(PrizeText);
}

void LightningDuelTutorialDialog::OnCreate() {
    PrizeText->SetText(Format("Win the duel\nand take\n{0} coins!", LightningDuelEventService::WinReward));
}

LightningDuelJoinTutorial::LightningDuelJoinTutorial(DefaultTutorialDialog& dialog)
    : TutorialBase(dialog), _defaultTutorialDialog(&dialog) {
    dialog.ShowDialog(false);
}

void LightningDuelJoinTutorial::Show() {
    // The cast gives null if the previous dialog is of another type, and HighlightArea relies on
    // that to skip the tutorial.
    _infoDialog = dynamic_cast<LightningDuelInfoDialog*>(DialogService::Instance().PreviousDialog());
    MainTutorialService::Instance().CurrentTutorial = weak_from_this();
    ShowWith({.overlay = true});
}

void LightningDuelJoinTutorial::HighlightArea() {
    ModalBackdropService::Instance().SetSorting(SortingLayerUtils::DialogLayerId, 0);
    if (_infoDialog) {
        _defaultTutorialDialog->StartRoutine(PointAtJoinButton());
        return;
    }
    LogManager::LogWarning(LogTag::Tutorial,
                           "There is no active lightning duel event dialog, skipping lightning duel event tutorial.");
    End();
}

Routine LightningDuelJoinTutorial::PointAtJoinButton() {
    // Held by a local, so the UI stays locked through the delay and until the button has its
    // tutorial action.
    const auto inputLock = SceneManager::Instance().ActiveScene->GetInputManager()->UILock.Hold();
    co_await Seconds(ArrowDelay);
    // The info dialog can close during the delay, so the reference is tested again before the
    // button is used.
    if (!_infoDialog) co_return End();
    _defaultTutorialDialog->ShowTutorialArrow(true, _infoDialog->ActionButton->Object()->Position() + ArrowOffset,
                                              ArrowRotation, ArrowScale, true);
    // HighlightArea put the backdrop in the dialog layer, and this lifts the button into the
    // tutorial layer.
    _infoDialog->SetActionButtonSorting(SortingLayerUtils::TutorialLayerId);
    _infoDialog->AssignActionButtonActionForTutorial(_defaultTutorialDialog->WhileAlive([this] { End(); }));
    // The dialog closes by itself when the event ends, and then there is no button left to press.
    _defaultTutorialDialog->StartRoutine([this]() -> Routine {
        co_await While([this] { return bool(_infoDialog); });
        End();
    });
}

void LightningDuelJoinTutorial::End() {
    MainTutorialService::Instance().CurrentTutorial = {};
    MainTutorialService::SetLightningDuelTutorialShown();
    if (_infoDialog) _infoDialog->OnTutorialEnd();
    TutorialBase::End();
}

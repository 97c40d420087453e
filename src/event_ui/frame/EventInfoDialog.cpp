/*
 * Gives an event dialog's play button and its countdown the same close callback, bound to the
 * dialog's lifetime because either of them may fire after the dialog has gone.
 */
#include "event_ui/frame/EventInfoDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "home/panels/MainScenePlayButtonService.h"

void EventInfoDialog::Describe(Description<EventInfoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(PlayButton, RemainingTimeText);
}

void EventInfoDialog::InitializeEventInfo(UserFlowAction playAction, std::function<int64_t()> remainingTime) {
    const auto close = WhileAlive([this] { Close(); });
    PlayButton->AssignAction(
        playAction, [close] { MainScenePlayButtonService::Instance().EventInfoDialogPlayButtonBehavior(close); });
    RemainingTimeText->Run(std::move(remainingTime), close);
}

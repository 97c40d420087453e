/*
 * Wires the info dialog: play runs after a nickname check, closing is followed by the same check,
 * and the dialog closes itself when the countdown ends.
 */
#include "event_ui/trophy_tournament/TrophyTournamentInfoDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "data/user/UserService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/panels/MainScenePlayButtonService.h"

REGISTER_COMPONENT(TrophyTournamentInfoDialog);

static constexpr const char* NicknameTriggerReason = "TrophyTournament";

void TrophyTournamentInfoDialog::Describe(Description<TrophyTournamentInfoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(PlayButton, RemainingTimeText);
}

void TrophyTournamentInfoDialog::Initialize() {
    PlayButton->AssignAction(UserFlowAction::PlayButton, [this] {
        // The check may answer after the dialog has gone. WhileAlive ties the callback to the
        // dialog's life, as it uses this.
        UserService::Instance().CheckNickname(NicknameTriggerReason, WhileAlive([this] { Play(); }));
    });
    RemainingTimeText->Run([] { return TrophyTournamentEventService::Instance().RemainingTime(); },
                           [this] { Close(); });
}

void TrophyTournamentInfoDialog::Play() {
    MainScenePlayButtonService::Instance().EventInfoDialogPlayButtonBehavior([this] { Close(); });
}

void TrophyTournamentInfoDialog::OnCloseButtonPressed() {
    DefaultCloseButtonAction();
    // Nothing has to follow the check here, so the callback is empty and holds no reference to the
    // closed dialog.
    UserService::Instance().CheckNickname(NicknameTriggerReason, [] {});
}

/*
 * Wires the button that both variants share: a tap closes the dialog and switches the home scene
 * to the social page. The variants differ in the flow action they report.
 */
#include "level/dialogs/FreeLivesDialogs.h"

#include "app/ui/touch/ActionButton.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"

REGISTER_COMPONENT(FreeLivesAskLivesDialog);
REGISTER_COMPONENT(FreeLivesJoinTeamDialog);

void FreeLivesAbstractDialog::Describe(Description<FreeLivesAbstractDialog>& d) {
    d.Base<DialogBase>();
    FIELD(ActionButton);
}

void FreeLivesAbstractDialog::Initialize() {
    ActionButton->AssignAction(GetActionButtonFlowAction(), [this] { MoveToSocialPage(); });
}

void FreeLivesAbstractDialog::MoveToSocialPage() {
    Close();
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
}

#include "tutorials/dialogs/HandTutorialDialog.h"

REGISTER_COMPONENT(HandTutorialDialog);

void HandTutorialDialog::Describe(Description<HandTutorialDialog>& d) {
    d.Base<TutorialDialog>();
    FIELD(HandTransform);
}

void HandTutorialDialog::ShowTutorialHand(bool show, Vec3 position) {
    HandTransform->SetActive(show);
    HandTransform->SetPosition(position);
}

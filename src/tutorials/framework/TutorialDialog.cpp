#include "tutorials/framework/TutorialDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/ui/Sorting.h"
#include "level/GamePlaySceneUI.h"

void TutorialDialog::Show(ShowOptions options) {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TriggerTutorial;
    options.modalDuration = ModalFadeDuration;
    options.modalAlpha = _modalBackdropAlpha;
    DialogBase::Show(options);
    if (HasBackground()) ModalBackdropService::Instance().SetSorting(SortingLayerUtils::TutorialLayerId, 0);
}

void TutorialDialog::Close(CloseOptions options) {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::CloseTutorial;
    options.modalDuration = ModalFadeDuration;
    DialogBase::Close(options);
}

void TutorialDialog::SetSpeechDialogPosition(float xOffset, float yOffset) {
    SetDialogPosition(GamePlaySceneUI::Instance().TopPanelController->GetOrvoPosition() + Vec3(xOffset, yOffset, 0));
}

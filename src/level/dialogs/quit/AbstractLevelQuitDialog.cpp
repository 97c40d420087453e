#include "level/dialogs/quit/AbstractLevelQuitDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/scopes/ApplicationActionService.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"

static constexpr float StingerStopFade = 0.2f;

void AbstractLevelQuitDialog::Describe(Description<AbstractLevelQuitDialog>& d) {
    d.Base<DialogBase>();
    FIELD(QuitButton);
}

void AbstractLevelQuitDialog::Initialize() {
    // Items that are still moving can win the level while this dialog is open.
    Listen(ApplicationActionService::Instance().OnLevelWon, [this](int) { ReturnToLevel(); });
}

void AbstractLevelQuitDialog::Show(ShowOptions options) {
    AudioService::Instance().IncreaseStingerStop(StingerStopFade);
    AudioService::Instance().Play(AudioTag::UI_QuitLevel, AudioPlayMode::Frame);
    options.modalDuration = 0;
    DialogBase::Show(options);
}

void AbstractLevelQuitDialog::OnCloseButtonPressed() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    ReturnToLevel();
}

void AbstractLevelQuitDialog::IgnoreTouches() {
    SetInteractionsActive(false);
    OnModalBackdropClickAction = {};  // the backdrop gets it again whenever it is placed anew
    ModalBackdropService::Instance().AssignOnClickAction({});
}

void AbstractLevelQuitDialog::ReturnToLevel() {
    Close({.animate = false});
    AudioService::Instance().DecreaseStingerStop();
}

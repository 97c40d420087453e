#include "level/dialogs/quit/AbstractLevelQuitDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/scopes/ApplicationActionService.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"

static constexpr float StingerStopFade = 0.2f;

void AbstractLevelQuitDialog::Describe(Description<AbstractLevelQuitDialog>& d) {
    d.Base<DialogBase>();
    d.Field("QuitButton", &AbstractLevelQuitDialog::QuitButton);
    d.Field("BackButton", &AbstractLevelQuitDialog::BackButton);
}

void AbstractLevelQuitDialog::Initialize() {
    AssignButtonActions();
    _levelWon = ApplicationActionService::Instance().OnLevelWon.Subscribe(
        [this](int) { ReturnToLevel(); });  // by what was still on its way
    const AspectRatio ratio = CameraService::Instance().Ratio;
    if (ratio == AspectRatio::Ratio3x4) RelativeContainer->SetLocalPosition(Vec3(0, -0.8f, 0));
    if (ratio == AspectRatio::Ratio9x16) RelativeContainer->SetLocalPosition(Vec3(0, -1.05f, 0));
}

void AbstractLevelQuitDialog::Show(bool animate, bool overlay) {
    AudioService::Instance().IncreaseStingerStop(StingerStopFade);
    AudioService::Instance().Play(AudioTag::UI_QuitLevel, AudioPlayMode::Frame);
    DialogService::Instance().ShowDialog(*this, animate, overlay, 0, ModalBackdropService::DefaultAlpha, 0);
}

void AbstractLevelQuitDialog::UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider) {
    CoverFrame(touchBlockCollider, 9.3f, -0.1f);
}

void AbstractLevelQuitDialog::AssignButtonActions() {
    BackButton->AssignAction([this] { OnCloseButtonClicked(); });
    OnModalBackdropClickAction = [this] { OnCloseButtonClicked(); };
}

void AbstractLevelQuitDialog::OnCloseButtonClicked() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    ReturnToLevel();
}

void AbstractLevelQuitDialog::ReturnToLevel() {
    Close(false, true);
    AudioService::Instance().DecreaseStingerStop();
}

#include "event_ui/frame/BaseEventTutorialDialog.h"

#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"

static constexpr float StepTimes[] = {0.15f, 0.4f, 2 / 3.0f};
static constexpr float PopDuration = 0.28f, ScreenMargin = 5;

void BaseEventTutorialDialog::Describe(Description<BaseEventTutorialDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ContinueButton, Panels);
}

void BaseEventTutorialDialog::Initialize(std::function<void()> onContinue) {
    _onContinue = std::move(onContinue);
    SetTutorialShown();
    ContinueButton->AssignAction([this] { OnContinueButtonPressed(); });
    // Until the last panel is there.
    ContinueButton->AssignLockCheck([this] { return _steps.IsActive() || ButtonBase::DefaultCheckInputIsLocked(); });
    const CameraService& camera = CameraService::Instance();
    ContinueButton->Object()->SetLocalScale(
        Vec2(camera.ScreenWidth + ScreenMargin, camera.ScreenHeight + ScreenMargin));
    AudioService::Instance().Play(AudioTag::Gameplay_Tutorial_Tada);
    PlaySteps();
}

void BaseEventTutorialDialog::PlaySteps() {
    _steps.Kill();
    _steps = Sequence(this);
    for (size_t i = 0; i < std::size(StepTimes); ++i) {
        _steps.InsertCallback(StepTimes[i], [] { AudioService::Instance().Play(AudioTag::Gameplay_Tutorial_Panel); });
        if (i >= Panels.size()) continue;
        Panels[i]->SetLocalScale(0);
        _steps.Insert(StepTimes[i], ScaleTo(Panels[i], 1, PopDuration).SetEase(Ease::OutBack));
    }
}

void BaseEventTutorialDialog::OnContinueButtonPressed() {
    _steps.Kill();
    const auto onContinue = std::exchange(_onContinue, {});
    DefaultCloseButtonAction();
    if (onContinue) onContinue();
}

#include "level/ui/bottom/SettingsMenuController.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/input/InputService.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "level/strategies/LevelStrategyService.h"

REGISTER_COMPONENT(SettingsMenuController);

static constexpr float BackdropFadeDuration = 0.35f;
static constexpr float ButtonDistance = 1.39f;
static constexpr float ClosedRotation = -60;
static constexpr float EscapeDistance = 1.9f;  // beyond the screen's edge

void SettingsMenuController::Describe(Description<SettingsMenuController>& d) {
    FIELDS(SettingsMenu, SettingsButton, SettingsButtonSprites, RelativeContainer, VibrationButtonContainer,
           VibrationButton, VibrationButtonDisabledSprite, MusicButton, MusicButtonDisabledSprite, SfxButton,
           SfxButtonDisabledSprite, QuitButton);
}

void SettingsMenuController::Initialize() {
    RepositionButtons();
    AssignButtonActions();
    SettingsMenu->SetActive(false);
    _rightEscapePoint = Vec3(CameraService::Instance().ScreenWidth * 0.5f + EscapeDistance, SettingsMenu->Position().y,
                             SettingsMenu->Position().z);
    Listen(DialogService::Instance().OnDialogShowing, [this] { GiveWayToDialog(); });
}

void SettingsMenuController::RepositionButtons() {
    if (HapticFeedbackService::Instance().Available()) return;
    VibrationButtonContainer->SetActive(false);
    RelativeContainer->SetLocalY(RelativeContainer->LocalPosition().y - ButtonDistance);
}

void SettingsMenuController::AssignButtonActions() {
    SettingsButton->AssignAction([this] { SettingsButtonPressed(); });
    // Ignore the scene's UI lock: the player can always reach the settings unless they are disabled explicitly.
    SettingsButton->AssignLockCheck([this] { return !_isEnabled; });
    VibrationButton->AssignAction([this] { VibrationButtonPressed(); });
    MusicButton->AssignAction([this] { MusicButtonPressed(); });
    SfxButton->AssignAction([this] { SfxButtonPressed(); });
    QuitButton->AssignAction(UserFlowAction::QuitButton, [this] { QuitButtonPressed(); });
}

void SettingsMenuController::Disable() {
    CloseSettingsMenu(true);
    _isEnabled = false;
}

void SettingsMenuController::SetSortingLayerId(int layerId) {
    for (const Ref<SpriteRenderer>& sprite : SettingsButtonSprites) sprite->SetLayerId(layerId);
}

// ---- opening and closing ----

void SettingsMenuController::SettingsButtonPressed() {
    SettingsButton->ChangeMeaning();  // the next tap undoes it
    if (_menuActive)
        CloseSettingsMenu(false);
    else
        OpenSettingsMenu();
}

void SettingsMenuController::OpenSettingsMenu() {
    _menuActive = true;
    SettingsMenu->SetActive(true);
    SfxButtonDisabledSprite->Object()->SetActive(!AudioService::Instance().SfxEnabled());
    MusicButtonDisabledSprite->Object()->SetActive(!AudioService::Instance().MusicEnabled());
    VibrationButtonDisabledSprite->Object()->SetActive(!HapticFeedbackService::Instance().Enabled());
    SetSortingLayerId(SortingLayerUtils::DialogLayerId);
    SettingsMenu->SetPosition(_rightEscapePoint);
    SettingsMenu->SetLocalRotation(ClosedRotation);

    ModalBackdropService& backdrop = ModalBackdropService::Instance();
    backdrop.SetSorting(SortingLayerUtils::DialogLayerId, 0);
    backdrop.AssignOnClickAction([this] { CloseSettingsMenu(false); });
    backdrop.FadeIn(BackdropFadeDuration, ModalBackdropService::DefaultAlpha);

    _menuAnimation.Kill();
    _menuAnimation = Sequence(this);
    _menuAnimation.Append(MoveXTo(SettingsMenu, 0, 0.3f).SetEase(Ease::OutQuad));
    _menuAnimation.Join(RotateTo(SettingsMenu, 0, 0.3f).SetEase(Ease::OutQuad));
    PullFromRight(_menuAnimation, *MusicButton, 0);
    PullFromRight(_menuAnimation, *SfxButton, 1);
    PullFromRight(_menuAnimation, *QuitButton, 1.2f);
}

void SettingsMenuController::PullFromRight(Sequence& animation, ActionButton& button, float offset) {
    button.Object()->SetLocalX(offset);
    animation.Insert(0, MoveXTo(button.Object(), 0, offset * 0.15f + 0.3f).SetEase(Ease::OutQuad));
}

void SettingsMenuController::CloseSettingsMenu(bool instant) {
    if (!std::exchange(_menuActive, false)) {
        if (instant) _menuAnimation.Kill(KillMode::Complete);  // it was closing already
        return;
    }
    _menuAnimation.Kill();
    if (instant) {
        ModalBackdropService::Instance().Hide();
        return HideMenu();
    }
    ModalBackdropService::Instance().FadeOut(BackdropFadeDuration);
    _menuAnimation = Sequence(this);
    _menuAnimation.Append(MoveWorldTo(SettingsMenu, _rightEscapePoint, 0.5f).SetEase(Ease::OutQuad));
    _menuAnimation.Join(RotateTo(SettingsMenu, ClosedRotation, 0.4f).SetEase(Ease::OutQuad));
    _menuAnimation.OnComplete([this] { HideMenu(); });
}

/// The backdrop stays as it is: the dialog takes it over, or fades it out.
void SettingsMenuController::GiveWayToDialog() {
    _menuActive = false;
    _menuAnimation.Kill();
    if (SettingsMenu->IsActive()) HideMenu();
}

void SettingsMenuController::HideMenu() {
    SettingsMenu->SetActive(false);
    SetSortingLayerId(SortingLayerUtils::UiLayerId);
}

// ---- its buttons ----

/// Toggles a switch's "off" sprite and returns whether the switch is now on.
static bool Toggle(SpriteRenderer& disabledSprite) {
    InputService::Instance().IgnoreRepetition();
    const bool wasOff = disabledSprite.Object()->IsActive();
    disabledSprite.Object()->SetActive(!wasOff);
    return wasOff;
}
void SettingsMenuController::SfxButtonPressed() {
    AudioService::Instance().SetSfxEnabled(Toggle(*SfxButtonDisabledSprite));
}
void SettingsMenuController::MusicButtonPressed() {
    AudioService::Instance().SetMusicEnabled(Toggle(*MusicButtonDisabledSprite));
}
void SettingsMenuController::VibrationButtonPressed() {
    HapticFeedbackService::Instance().SetEnabled(Toggle(*VibrationButtonDisabledSprite));
}

void SettingsMenuController::QuitButtonPressed() {
    LevelStrategyService::Instance().ShowLevelQuitDialog();
    CloseSettingsMenu(true);  // no dialog opens if the level is over
}

/*
 * Runs the shared course of a won dialog, with the reward, the typed text and the continue action
 * supplied by derived classes. Initialize starts the reward and the text; touch is off after
 * showing and comes back when the continue prompt has faded in. A tap then switches touch off
 * again, runs the derived action and may open the main scene.
 */
#include "level/dialogs/AbstractLevelWonDialog.h"

#include "app/camera/CameraService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"

void AbstractLevelWonDialog::Describe(Description<AbstractLevelWonDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(Animator, ContinueButton, ContinueText, TeleTypeStartDelay);
}

void AbstractLevelWonDialog::Initialize() {
    const CameraService& camera = CameraService::Instance();
    if (camera.Ratio == AspectRatio::Ratio3x4) RelativeContainer->SetLocalScale(camera.GetCameraScale(false));
    // Slightly larger than the screen, so taps at the very edge count too.
    ContinueButton->Object()->SetScale({camera.ScreenWidth + 5, camera.ScreenHeight + 5});
    AnimateReward();
    ScopeManager::LevelSessionScope()->CreateTask(AnimateTeletypeText());
    AssignButtonActions();
}

void AbstractLevelWonDialog::AssignButtonActions() {
    ContinueButton->AssignLockCheck([] { return false; });
    ContinueButton->AssignAction(UserFlowAction::ContinueButton, [this] {
        SetInteractionsActive(false);  // ignore further taps while the level closes
        // Comes before the scene change, so whatever the derived class sets up is in place when
        // the level is left.
        AssignContinueAction();
        if (CanOpenMainScene()) SceneManager::Instance().OpenMainScene();
    });
}

void AbstractLevelWonDialog::Show(ShowOptions options) {
    // Replaces any duration the caller chose.
    options.modalDuration = ModalFadeInDuration;
    DialogBase::Show(options);
}

void AbstractLevelWonDialog::PlayCloseAnimation(bool changeUserFlowState) {
    SetInteractionsActive(false);
    OnCloseAnimationCompleted(changeUserFlowState);
}

void AbstractLevelWonDialog::OnDestroy() {
    // The fade's completion callback captures this dialog and must not run after it is gone.
    _continueTextFadeSequence.Kill();
    DialogBase::OnDestroy();
}

void AbstractLevelWonDialog::StartContinueTextFadeInSequence(int waitFrameCount) {
    _continueTextFadeSequence.Kill();
    _continueTextFadeSequence = StartTextFadeIn(*ContinueText, float(waitFrameCount), ContinueTextFadeInDuration,
                                                [this] { SetInteractionsActive(true); });
}

Sequence AbstractLevelWonDialog::StartTextFadeIn(Text& text, float waitFrameCount, float duration,
                                                 std::function<void()> onComplete) {
    // Hidden at once, so the text doesn't show during the wait.
    text.SetAlpha(0);
    Sequence fade(this);
    // The count is a float, so fractions survive the division: 45 frames wait 0.75 s.
    fade.AppendInterval(waitFrameCount / 60).Append(FadeTo(&text, 1, duration));
    if (onComplete) fade.OnComplete(std::move(onComplete));
    return fade;
}

#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;
class Animator;
class Text;

/// Celebrates a won level. Takes no touch until its last line, the continue prompt, has faded in; then the whole screen
/// is its button. It stays until the next scene has replaced the level.
class AbstractLevelWonDialog : public DialogBase {
public:
    static constexpr float ModalFadeInDuration = 37 / 60.0f;
    static constexpr float ContinueTextFadeInDuration = 20 / 60.0f;
    static void Describe(Description<AbstractLevelWonDialog>& d);

    Ref<::Animator> Animator;
    Ref<ActionButton> ContinueButton;
    Ref<Text> ContinueText;
    float TeleTypeStartDelay = 0.5f;

    virtual void Initialize();
    /// Whether continuing returns to the home scene.
    virtual bool CanOpenMainScene() const { return true; }

    void Show(ShowOptions options = {}) override;
    void PlayShowAnimation() override { OnShowAnimationCompleted(); }
    void OnShowAnimationCompleted() override { SetInteractionsActive(false); }
    void PlayCloseAnimation(bool changeUserFlowState) override;
    void OnDestroy() override;

protected:
    virtual void AnimateReward() = 0;
    virtual Routine AnimateTeletypeText() = 0;
    /// Assigns what continuing does in addition to leaving the level.
    virtual void AssignContinueAction() = 0;

    // Waits are counted in frames of 1/60 s.
    void StartContinueTextFadeInSequence(int waitFrameCount);
    Sequence StartTextFadeIn(Text& text, float waitFrameCount, float duration, std::function<void()> onComplete = {});

private:
    void AssignButtonActions();
    Sequence _continueTextFadeSequence;
};

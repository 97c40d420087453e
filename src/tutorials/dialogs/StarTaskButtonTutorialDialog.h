#pragma once

#include "tutorials/framework/TutorialDialog.h"

class Text;

/// The speech bubble above Orvo in his dressing room. Its continue button starts hidden.
class StarTaskButtonTutorialDialog final : public TutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Tutorial/StarTaskButtonTutorialDialog";
    static void Describe(Description<StarTaskButtonTutorialDialog>& d);

    Ref<SceneObject> ContinueButtonContainer;
    Ref<ActionButton> ContinueButton;
    Ref<Text> ContinueText, TutorialText;

    void SetTutorialText(const std::string& text, float fontSize);
    /// Lays out the text's rectangle within the bubble.
    void UpdateTextPosition(Vec2 position, Vec2 size);

    void ShowContinueButton(bool show);
    void SetContinueButtonAction(std::function<void()> action);
    void SetContinueButtonText(const std::string& text);
    /// Pops the continue button in, if it is shown.
    void PlayTextAndButtonAnimation();

    void PlayShowAnimation() override;
    /// Shrinks the bubble away. The dialog stays open.
    void PlayCloseAnimation();
    using TutorialDialog::PlayCloseAnimation;

private:
    Tween _buttonSequence;
};

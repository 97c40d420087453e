#pragma once

#include "tutorials/dialogs/DefaultTutorialDialogView.h"
#include "tutorials/framework/TutorialDialog.h"

enum class TutorialSizeState { Default, NormalSpeech, LongSpeech, ShortSpeech };

/// The dialog of most tutorials: a speech bubble with a continue button, a hand and an arrow. The hand and the arrow
/// start hidden.
class DefaultTutorialDialog final : public TutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Tutorial/DefaultTutorialDialog";
    static void Describe(Description<DefaultTutorialDialog>& d);

    Ref<SceneObject> HandTransform;   // its origin is the fingertip
    Ref<SceneObject> ArrowTransform;  // points up when it is not rotated
    Ref<DefaultTutorialDialogView> TutorialDialogView;

    void Initialize(TutorialSizeState state) { SetTutorialSizeState(state); }
    /// Any size but `Default` replaces the bubble, and with it all that was set before.
    void SetTutorialSizeState(TutorialSizeState state);
    void SetDialogSize(int lineCount) { TutorialDialogView->SetDialogSize(lineCount); }
    /// Shows or hides the bubble alone.
    void ShowTutorialDialog(bool show) { TutorialDialogView->Object()->SetActive(show); }

    void SetTutorialText(const std::string& text) { TutorialDialogView->TutorialText->SetText(text); }
    void SetTutorialTextFontSize(float size) { TutorialDialogView->TutorialText->SetFontSize(size); }
    /// Takes a share of the normal spacing.
    void SetTutorialTextLineSpacing(float spacing) { TutorialDialogView->TutorialText->SetLineSpacing(spacing); }
    void SetTutorialTextYPosition(float y) { TutorialDialogView->TutorialText->Object()->SetLocalY(y); }

    void ShowContinueButton(bool show);
    void SetContinueButtonAction(std::function<void()> action);
    void SetContinueButtonText(const std::string& text) { TutorialDialogView->ContinueText->SetText(text); }

    void ShowTrianglePiece(bool show) { TutorialDialogView->TriangleTransform->SetActive(show); }
    void FlipTrianglePieceHorizontally();
    void SetTrianglePieceOffset(float x, float y);

    /// `position` is in the world. A mirrored hand stays mirrored.
    void ShowTutorialHand(bool show, Vec3 position = {}, bool flip = false);
    /// The arrow bounces from `position`, in the world. The scale multiplier applies again on every call.
    void ShowTutorialArrow(bool show, Vec3 position = {}, float rotation = 0, float scaleMultiplier = 1,
                           bool moveHorizontally = false);

private:
    Tween _arrowTweener;
};

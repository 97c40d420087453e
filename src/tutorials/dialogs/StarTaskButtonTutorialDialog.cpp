#include "tutorials/dialogs/StarTaskButtonTutorialDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"

REGISTER_COMPONENT(StarTaskButtonTutorialDialog);

static constexpr float StartScale = 0.2f, ButtonPopDuration = 0.5f;

void StarTaskButtonTutorialDialog::Describe(Description<StarTaskButtonTutorialDialog>& d) {
    d.Base<TutorialDialog>();
    FIELDS(ContinueButtonContainer, ContinueButton, ContinueText, TutorialText);
}

void StarTaskButtonTutorialDialog::SetTutorialText(const std::string& text, float fontSize) {
    TutorialText->SetText(text);
    TutorialText->SetFontSize(fontSize);
}

void StarTaskButtonTutorialDialog::UpdateTextPosition(Vec2 position, Vec2 size) {
    TutorialText->Object()->SetLocalPosition(Vec3(position));
    TutorialText->SetSize(size);
}

void StarTaskButtonTutorialDialog::ShowContinueButton(bool show) {
    ContinueButtonContainer->SetActive(show);
    ContinueButton->Enabled = show;
}

void StarTaskButtonTutorialDialog::SetContinueButtonAction(std::function<void()> action) {
    ContinueButton->AssignAction(std::move(action));
}

void StarTaskButtonTutorialDialog::SetContinueButtonText(const std::string& text) { ContinueText->SetText(text); }

void StarTaskButtonTutorialDialog::PlayTextAndButtonAnimation() {
    if (!ContinueButton->Enabled) return;
    _buttonSequence.Kill();
    ContinueButtonContainer->SetLocalScale(0.0f);
    AudioService::Instance().Play(AudioTag::Tutorial_Okay_Pop_Up, AudioPlayMode::Frame);
    _buttonSequence = ScaleTo(ContinueButtonContainer, 1.0f, ButtonPopDuration).SetEase(Ease::OutBack);
}

void StarTaskButtonTutorialDialog::PlayShowAnimation() {
    SetInteractionsActive(false);
    ShowAnimation.Kill();
    RelativeContainer->SetLocalScale(StartScale);
    ShowAnimation = Sequence(this);
    for (const auto& [scale, duration] : {std::pair{1.02f, 0.24f}, {0.99f, 0.18f}, {1.0f, 0.12f}})
        ShowAnimation.Append(ScaleTo(RelativeContainer, scale, duration).SetEase(Ease::OutQuad));
    ShowAnimation.OnComplete([this] { OnShowAnimationCompleted(); });
}

void StarTaskButtonTutorialDialog::PlayCloseAnimation() {
    ShowAnimation.Kill();
    CloseAnimation.Kill();
    CloseAnimation = Sequence(this);
    for (const auto& [scale, duration] : {std::pair{1.02f, 0.2f}, {0.0f, 0.25f}})
        CloseAnimation.Append(ScaleTo(RelativeContainer, scale, duration).SetEase(Ease::InQuart));
}

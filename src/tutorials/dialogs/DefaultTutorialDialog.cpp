#include "tutorials/dialogs/DefaultTutorialDialog.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/touch/ActionButton.h"

REGISTER_COMPONENT(DefaultTutorialDialog);

static constexpr float ArrowTravel = 0.5f, ArrowTravelDuration = 0.5f;
static constexpr float LongSpeechX = 0.47f;  // keeps the wider bubble on the screen

void DefaultTutorialDialog::Describe(Description<DefaultTutorialDialog>& d) {
    d.Base<TutorialDialog>();
    FIELDS(HandTransform, ArrowTransform, TutorialDialogView);
}

void DefaultTutorialDialog::SetTutorialSizeState(TutorialSizeState state) {
    if (state == TutorialSizeState::Default) return;
    const std::string size = state == TutorialSizeState::NormalSpeech ? "Normal"
                             : state == TutorialSizeState::LongSpeech ? "Long"
                                                                      : "Short";
    DestroyNow(TutorialDialogView->Object());
    TutorialDialogView = Instantiate(ResourcesService::Instance().GetTemplate<DefaultTutorialDialogView>(
                                         "UI/Tutorial/DefaultTutorialDialogViewSpeech" + size),
                                     RelativeContainer.Get());
    if (state == TutorialSizeState::LongSpeech) RelativeContainer->SetLocalX(LongSpeechX);
}

void DefaultTutorialDialog::ShowContinueButton(bool show) { TutorialDialogView->ShowContinueButton(show); }

void DefaultTutorialDialog::SetContinueButtonAction(std::function<void()> action) {
    TutorialDialogView->ContinueButton->AssignAction(std::move(action));
}

static void Mirror(SceneObject& object) { object.SetLocalScale({-object.LocalScale().x, object.LocalScale().y}); }

void DefaultTutorialDialog::FlipTrianglePieceHorizontally() { Mirror(*TutorialDialogView->TriangleTransform); }

void DefaultTutorialDialog::SetTrianglePieceOffset(float x, float y) {
    SceneObject& triangle = *TutorialDialogView->TriangleTransform;
    triangle.SetLocalPosition(triangle.LocalPosition() + Vec3(x, y, 0));
}

void DefaultTutorialDialog::ShowTutorialHand(bool show, Vec3 position, bool flip) {
    HandTransform->SetActive(show);
    HandTransform->SetPosition(position);
    if (flip && HandTransform->LocalScale().x > 0) Mirror(*HandTransform);
}

void DefaultTutorialDialog::ShowTutorialArrow(bool show, Vec3 position, float rotation, float scaleMultiplier,
                                              bool moveHorizontally) {
    ArrowTransform->SetActive(show);
    ArrowTransform->SetPosition(position);
    ArrowTransform->SetRotation(rotation);
    ArrowTransform->SetLocalScale(ArrowTransform->LocalScale() * scaleMultiplier);
    if (!show) return;
    _arrowTweener.Kill();
    _arrowTweener = moveHorizontally ? MoveWorldXTo(ArrowTransform, position.x + ArrowTravel, ArrowTravelDuration)
                                     : MoveWorldYTo(ArrowTransform, position.y + ArrowTravel, ArrowTravelDuration);
    _arrowTweener.SetEase(Ease::InOutSine).SetLoops(Forever, Loop::Yoyo);
}

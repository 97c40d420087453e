#include "tutorials/dialogs/ReflexPartyTutorialDialog.h"

REGISTER_COMPONENT(ReflexPartyTutorialDialog);

static constexpr Vec2 ArrowTravel{0.5f, 0.5f};
static constexpr float ArrowTravelDuration = 0.5f;

void ReflexPartyTutorialDialog::Describe(Description<ReflexPartyTutorialDialog>& d) {
    d.Base<TutorialDialog>();
    FIELDS(HandTransform, ArrowTransform, MatchInfoDialog, InfoText);
}

void ReflexPartyTutorialDialog::ShowMatchInfoDialog(bool show, const std::string& text, Vec3 localPosition) {
    InfoText->SetText(text);
    MatchInfoDialog->SetLocalPosition(localPosition);
    MatchInfoDialog->SetActive(show);
}

void ReflexPartyTutorialDialog::ShowTutorialHand(bool show, Vec3 position) {
    HandTransform->SetActive(show);
    HandTransform->SetPosition(position);
}

void ReflexPartyTutorialDialog::ShowTutorialArrow(bool show, Vec3 position, float rotation) {
    ArrowTransform->SetActive(show);
    ArrowTransform->SetPosition(position);
    ArrowTransform->SetRotation(rotation);
    if (!show) return;
    _arrowTweener.Kill();
    _arrowTweener = MoveWorldTo(ArrowTransform, position.XY() + ArrowTravel, ArrowTravelDuration);
    _arrowTweener.SetEase(Ease::InOutSine).SetLoops(Forever, Loop::Yoyo);
}

#include "tutorials/dialogs/DefaultTutorialDialog.h"

REGISTER_COMPONENT(DefaultTutorialDialog);

static constexpr float ArrowTravel = 0.5f, ArrowTravelDuration = 0.5f;

void DefaultTutorialDialog::Describe(Description<DefaultTutorialDialog>& d) {
    d.Base<TutorialDialog>();
    FIELD(ArrowTransform);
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

/*
 * Plays a message as one sequence that grows, raises and fades it, then deactivates its object.
 * Activation starts it with default values, so text and position should be set before.
 */
#include "app/ui/text/FadingAndFloatingText.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(FadingAndFloatingText);

void FadingAndFloatingText::Describe(Description<FadingAndFloatingText>& d) {
    FIELD(Text);
    FIELD(TextShadow).Optional();
    FIELD(Plate).Optional();
}

void FadingAndFloatingText::SetText(const std::string& text) {
    Text->SetText(text);
    if (TextShadow) TextShadow->SetText(text);
}

void FadingAndFloatingText::DoAnimation(float amount, float time, bool waitForFade) {
    // This may itself start the default animation through `OnEnable`; the `Kill` below then
    // replaces it.
    Object()->SetActive(true);
    Object()->SetLocalPosition(_origin);
    Object()->SetLocalScale(0.1f);
    Text->SetAlpha(1);
    // The fade starts only after the rise: for a time of 2 it runs from 2.5 to 3 s with waiting,
    // otherwise from 2 to 2.5 s.
    const float fadeStart = waitForFade ? time + 0.5f : time;
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.Insert(0, ScaleTo(Object(), 1, 0.1f).SetEase(Ease::OutSine));
    _sequence.Insert(0, MoveYTo(Object(), _origin.y + amount, time).SetEase(Ease::OutQuad));
    _sequence.Insert(fadeStart, FadeTo(Text, 0, 0.5f).SetEase(Ease::OutQuad));
    if (TextShadow) {
        TextShadow->SetColor({0, 0, 0, 150 / 255.0f});
        _sequence.Insert(fadeStart, FadeTo(TextShadow, 0, 0.5f).SetEase(Ease::OutQuad));
    }
    if (Plate) {
        Plate->SetAlpha(1);
        _sequence.Insert(fadeStart, FadeTo(Plate, 0, 0.5f).SetEase(Ease::OutQuad));
    }
    // `KillAnimation` completes the sequence and so relies on this callback to hide the object.
    _sequence.OnComplete([this] { Object()->SetActive(false); });
}

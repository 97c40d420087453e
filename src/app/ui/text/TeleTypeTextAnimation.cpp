/*
 * Reveals a text by rewriting its characters in each frame. `OnStart` makes them transparent; the
 * routine then gives each letter its own clock, which starts when the letter appears and drives
 * its scale.
 */
#include "app/ui/text/TeleTypeTextAnimation.h"

#include "app/ui/text/TextBend.h"
#include "engine/core/Time.h"

REGISTER_COMPONENT(TeleTypeTextAnimation);

void TeleTypeTextAnimation::Describe(Description<TeleTypeTextAnimation>& d) {
    FIELDS(VertexCurve, CurveScale, CharacterVisibilityDelayFrameCount, ScaleCurve, SkipScaleCurve);
}

void TeleTypeTextAnimation::OnStart() {
    _textComponent = GetComponent<Text>();
    ChangeAlpha(0);
}

void TeleTypeTextAnimation::ChangeAlpha(uint8_t alpha) {
    // Needs the component found in `OnStart`.
    for (Text::Character& character : _textComponent->Characters())
        for (Color& color : character.colors) color.a = float(alpha) / 255;
    _textComponent->ApplyCharacters();
}

Routine TeleTypeTextAnimation::Animate() { return Type(this); }

// Static and holding a `Ref`, so that it can notice the component's destruction between frames
// instead of running on a dead `this`.
Routine TeleTypeTextAnimation::Type(Ref<TeleTypeTextAnimation> self) {
    if (!self) co_return;
    const Ref<Text> text = self->GetComponent<Text>();
    // Every frame bends these copies afresh; bending the previous frame's result would add up.
    const std::vector<Text::Character> untouched = text->Characters();
    const size_t count = untouched.size();
    const Rect bounds = text->RenderedBounds();
    const float popLength = self->ScaleCurve.LastKeyTime();
    std::vector<float> times(count);
    double lastAppeared = Time::Game();
    size_t visible = 1;

    // The last letter's clock stands at 0 until it appears, so this waits for all letters. The
    // count is checked first because `back()` needs an element.
    while (self && text && count > 0 && times.back() < popLength) {
        for (size_t i = 0; i < visible; ++i) times[i] += Time::Delta();
        // Allow for rounding errors in the sum of many frame times.
        const bool isDue = Time::Game() - lastAppeared >= self->CharacterVisibilityDelayFrameCount / 60.0 - 1e-4;
        // At most one letter appears per frame, so frames longer than the delay slow the typing
        // down.
        if (isDue && visible < count) {
            lastAppeared = Time::Game();
            ++visible;
        } else if (isDue && self->SkipScaleCurve) {
            break;
        }

        std::vector<Text::Character>& characters = text->Characters();
        // Another count means that the text has changed and the copies no longer fit.
        if (characters.size() != count) break;
        const TextBend bend{self->VertexCurve, self->CurveScale, bounds};
        for (size_t i = 0; i < count; ++i) {
            // Such characters are left alone but still take their turn in the delay.
            if (!untouched[i].visible) continue;
            characters[i] = untouched[i];
            bend.Apply(characters[i], self->ScaleCurve.Evaluate(times[i]));
            for (Color& color : characters[i].colors) color.a = i < visible ? 1 : 0;
        }
        text->ApplyCharacters();
        co_await NextFrame();
    }
}

/*
 * Bends the text at the start and whenever it is enabled later, each time from straight characters
 * so that bends do not add up.
 */
#include "app/ui/text/TextCurve.h"

#include "app/ui/text/TextBend.h"

REGISTER_COMPONENT(TextCurve);

void TextCurve::Describe(Description<TextCurve>& d) { FIELDS(VertexCurve, CurveScale); }

void TextCurve::OnStart() {
    UpdateTextCurve();
    _started = true;
}
void TextCurve::OnEnable() {
    // Before `OnStart` there is nothing to renew; the first bend happens there.
    if (_started) UpdateTextCurve();
}

void TextCurve::UpdateTextCurve() {
    Text& text = *GetComponent<Text>();
    VertexCurve.wrapBefore = VertexCurve.wrapAfter = Curve::Wrap::Clamp;
    text.ResetCharacters();
    // Must follow the reset, since the bend needs the straight text's bounds.
    const TextBend bend{VertexCurve, CurveScale, text.RenderedBounds()};
    for (Text::Character& character : text.Characters())
        if (character.visible) bend.Apply(character);
    text.ApplyCharacters();
}

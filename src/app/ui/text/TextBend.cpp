/*
 * Sets a letter on the curve: its foot's share of the text's width gives the lift, and the slope
 * there gives the turn.
 */
#include "app/ui/text/TextBend.h"

void TextBend::Apply(Text::Character& character, float scale) const {
    const float width = bounds.Width();
    const Vec2 foot((character.vertices[0].x + character.vertices[2].x) * 0.5f, character.baseline);
    const auto bend = [&](float share) { return curve.Evaluate(share) * height; };
    constexpr float step = 0.0001f;
    const float share =
        width > 0 ? (foot.x - bounds.min.x) / width : 0.5f;  // a text of no width stands upright in the middle
    const float rise = bend(share);
    // The slope is taken over a tiny step; equal width and rise turn the letter by 45 degrees.
    Vec2 along = Vec2(width * step, bend(share + step) - rise).Normalized();
    // A zero direction would collapse the letter into a point.
    if (along == Vec2()) along = {1, 0};
    for (Vec2& vertex : character.vertices) {
        const Vec2 v = (vertex - foot) * scale;
        vertex = foot + Vec2(0, rise) + Vec2(v.x * along.x - v.y * along.y, v.x * along.y + v.y * along.x);
    }
}

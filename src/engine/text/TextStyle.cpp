/*
 * Reads the look of letters from a material, limits it to what the glyph field can show, and finds
 * the font. The shader turns distances from the field into coverage, with values per vertex
 * choosing between underlay, outline and face. `Of` takes over the material's numbers as they are,
 * so `KeepInReach` has to follow before widths and softness are sure to stay within the field's
 * margin.
 */
#include "engine/text/TextStyle.h"

#include "engine/render/Material.h"
#include "engine/render/pipeline/DrawList.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphField.h"
#include "engine/util/Json.h"

/// A quad draws one layer of a glyph: underlay, outline or face. `values.x` is how far it extends beyond the letter;
/// `values.y` is the softness, or an outline's drop; `values.z` is 0.5 for outlines, 1 for outlines with a neighbour at
/// `place`, else 0. An outline leaves out just enough of its letter for both to cover evenly, even when translucent.
static const ShaderSource text("Text", "const float Outside = " + std::to_string(GlyphField::Outside) +
                                           ", Inside = " + std::to_string(GlyphField::Inside) + R"(;
    float Distance(vec2 at) { return Picture(at).r * (Outside + Inside) - Outside; }
    void main() {
        vec2 size = vec2(textureSize(picture, 0).xy);
        vec2 right = dFdx(uv) * size, up = dFdy(uv) * size;
        // Size of a screen pixel in atlas pixels.
        float pixel = max(sqrt(abs(right.x * up.y - right.y * up.x)), 0.0001);

        float letter = Distance(uv), width = values.x * Outside, second = values.y * Outside;
        if (values.z < 0.25) {
            result = color * clamp((letter + width) / max(pixel, second) + 0.5, 0.0, 1.0);
            return;
        }
        vec2 lower = vec2(0.0, second / size.y);
        float reach = max(letter, Distance(uv + lower));
        float face = clamp(letter / pixel + 0.5, 0.0, 1.0);
        float cover = clamp((reach + width) / pixel + 0.5, 0.0, 1.0) * (1.0 - face) / max(1.0 - color.a * face, 0.001);
        if (values.z > 0.75 && max(Distance(place), Distance(place + lower)) > reach) cover = 0.0;
        result = color * cover;
    }
)");

uint8_t TextStyle::Shader() { return uint8_t(text.index); }

TextStyle TextStyle::Of(const Material* material) {
    TextStyle style;
    // The defaults have a transparent outline and underlay, so the face alone shows.
    if (!material) return style;
    static const PropertyId face("_FaceColor"), outline("_OutlineColor"), outlineWidth("_OutlineWidth"),
        dropEdge("_DropEdge"), underlay("_UnderlayColor"), underlayWidth("_UnderlayWidth"),
        underlaySoftness("_UnderlaySoftness"), underlayOffset("_UnderlayOffset");
    style.face = material->GetColor(face);
    // Asked for only if present, so that a material without an outline keeps the transparent
    // default.
    if (material->Has(outline)) style.outline = material->GetColor(outline);
    style.outlineWidth = material->GetFloat(outlineWidth);
    style.dropEdge = material->GetFloat(dropEdge);
    if (material->Has(underlay)) style.underlay = material->GetColor(underlay);
    style.underlayWidth = material->GetFloat(underlayWidth);
    style.underlaySoftness = material->GetFloat(underlaySoftness);
    const Material::Value* const offset = material->Find(underlayOffset);
    // A value of another type is ignored, and the offset stays as it was.
    if (const Vec2* const place = offset ? std::get_if<Vec2>(offset) : nullptr) style.underlayOffset = *place;
    return style;
}

void TextStyle::KeepInReach() {
    // The margin that the field stores around a letter, in ems. Beyond it there are no distances
    // to draw from.
    constexpr float reach = GlyphField::Outside / GlyphField::PixelsPerEm;
    outlineWidth = std::clamp(outlineWidth, 0.f, reach);
    // The dropped outline has to fit into what the outline leaves: with a reach of 1/6 and a width
    // of 0.1, about 0.067. The width is clamped first, so the upper limit can't be negative.
    dropEdge = std::clamp(dropEdge, 0.f, reach - outlineWidth);
    // An outline that extends nowhere is made transparent. Checked after clamping, so negative
    // widths count as 0.
    if (outlineWidth == 0 && dropEdge == 0) outline.a = 0;
    underlayWidth = std::clamp(underlayWidth, 0.f, reach);
    // The shader centres the soft edge on the underlay's border, so only half of it reaches
    // outwards. With a reach of 1/6 and a width of 0.1, the softness may be up to about 0.133.
    underlaySoftness = std::clamp(underlaySoftness, 0.f, 2 * (reach - underlayWidth));
}

// Tries the material's own font, then the body font, then one made here from a font file.
Asset<Font> TextStyle::FontOf(const Material* material) {
    static const PropertyId font("_Font");
    if (material)
        if (auto own = Load<Font>(material->GetText(font))) return own;
    if (auto body = Load<Font>("Fonts/Body")) return body;
    // Made when first needed and shared from then on.
    static const Asset<Font> plain = [] {
        auto font = std::make_shared<Font>();
        font->Add(Json::Parse(R"({ "faces": [ { "file": "opentype/dosis/Dosis-ExtraBold.otf" } ] })"));
        return Asset<Font>(font);
    }();
    return plain;
}

#pragma once

#include "engine/assets/Asset.h"
#include "engine/util/Math.h"

class Font;
class Material;

/// How the letters of a material look. Lengths are shares of the text's size. Outline or underlay with all that belongs
/// to it reaches at most a sixth of the size beyond the letters.
struct TextStyle {
    Color face;                  // _FaceColor
    Color outline{1, 1, 1, 0};   // _OutlineColor
    float outlineWidth = 0;      // _OutlineWidth, outside the letters
    float dropEdge = 0;          // _DropEdge: the outline once more, that much lower
    Color underlay{1, 1, 1, 0};  // _UnderlayColor
    float underlayWidth = 0;     // _UnderlayWidth
    float underlaySoftness = 0;  // _UnderlaySoftness
    Vec2 underlayOffset;         // _UnderlayOffset

    static TextStyle Of(const Material* material);
    /// Cuts down what reaches too far.
    void KeepInReach();
    /// What the material names as `_Font`, else the one for running text. Never none.
    static Asset<Font> FontOf(const Material* material);
    /// The shader that draws all of them, so that all texts go out together: the style lies in the vertices.
    static uint8_t Shader();
};

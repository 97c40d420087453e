#pragma once

#include "engine/assets/Asset.h"
#include "engine/util/Math.h"

class Font;
class Material;

/// How the letters of a material look. Lengths are fractions of the text size. An outline or underlay extends at most a
/// sixth of the size beyond the letters.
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
    /// Clamps outline and underlay to that limit.
    void KeepInReach();
    /// Returns the material's `_Font`, or else the body text font. Never null.
    static Asset<Font> FontOf(const Material* material);
    /// One shader draws every style from vertex data, so that all texts can share a draw call.
    static uint8_t Shader();
};

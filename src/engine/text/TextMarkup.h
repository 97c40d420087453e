#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/util/Math.h"

class Material;

/// What markup changes on a stretch of text.
struct TextSpan {
    float size = 4;            // font size, as in `Text`
    Asset<Material> material;  // null: the text's own material
    bool isColored = false;
    Color color;
};

/// A text as single characters, its tags taken out.
struct MarkedText {
    std::vector<uint32_t> codes;   // by character
    std::vector<uint16_t> spanOf;  // by character
    std::vector<TextSpan> spans;

    void Read(std::string_view text, bool markup, float fontSize);

private:
    class Tags;
};

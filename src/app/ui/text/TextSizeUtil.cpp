#include "app/ui/text/TextSizeUtil.h"

#include <algorithm>

#include "engine/text/Text.h"

float TextSizeUtil::GetHeight(const Text& text) { return std::max(text.RenderedBounds().Height(), 0.0f); }

float TextSizeUtil::GetTotalHeight(std::span<Text* const> texts) {
    const auto top = [](const Text* text) { return text->Object()->Position().y + text->RenderedBounds().max.y; };
    const auto bottom = [](const Text* text) { return text->Object()->Position().y + text->RenderedBounds().min.y; };
    return top(*std::ranges::max_element(texts, {}, top)) - bottom(*std::ranges::min_element(texts, {}, bottom));
}

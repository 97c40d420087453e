#pragma once

#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// Fills the gap between two neighbouring pages.
class PageSeparator final : public Component {
public:
    static void Describe(Description<PageSeparator>& d);
    Ref<SpriteRenderer> BarSprite;
    void Initialize(int leftIndex, int rightIndex);
};

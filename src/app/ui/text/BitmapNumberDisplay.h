#pragma once

#include <array>

#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"

class SpriteRenderer;

/// Up to four digits made of sprites.
class BitmapNumberDisplay final : public Component {
public:
    static void Describe(Description<BitmapNumberDisplay>& d);

    std::vector<Asset<Sprite>> Sprites;                // 0 to 9
    std::vector<Ref<SpriteRenderer>> SpriteRenderers;  // units, tens, hundreds, thousands
    std::array<int, 4> digits{-1, -1, -1, -1};         // as shown; -1 for none

    /// Nothing when it is below zero; the last four digits of what is longer.
    void Show(int number);
};

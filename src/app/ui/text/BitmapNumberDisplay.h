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
    std::array<int, 4> digits{-1, -1, -1, -1};         // the digits shown; -1 for a hidden one

    /// Shows nothing for a negative number, and only the last four digits of a longer one.
    void Show(int number);
};

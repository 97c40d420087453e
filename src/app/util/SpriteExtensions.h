#pragma once

#include "engine/render/SpriteRenderer.h"

/// How large a renderer shows its sprite, in its parent's units and in the world's.
class SpriteExtensions {
public:
    static float WidthInUnit(const SpriteRenderer& renderer) {
        return renderer.GetSprite()->Size().x * renderer.Object()->LocalScale().x;
    }
    static float HeightInUnit(const SpriteRenderer& renderer) {
        return renderer.GetSprite()->Size().y * renderer.Object()->LocalScale().y;
    }
    static float WorldWidthInUnit(const SpriteRenderer& renderer) {
        return renderer.GetSprite()->Size().x * renderer.Object()->Scale().x;
    }
    static float WorldHeightInUnit(const SpriteRenderer& renderer) {
        return renderer.GetSprite()->Size().y * renderer.Object()->Scale().y;
    }
};

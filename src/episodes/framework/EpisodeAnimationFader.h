#pragma once

#include "engine/animation/Tween.h"

class SpriteRenderer;

/// Hides sprites when it is made, and later fades them back to the alphas they had. Their tints are lost.
class EpisodeAnimationFader {
public:
    explicit EpisodeAnimationFader(const std::vector<SpriteRenderer*>& renderers);
    /// Enables every renderer.
    Sequence StartFading(float duration, Component* owner) const;

private:
    struct Entry {
        Ref<SpriteRenderer> renderer;
        float initialAlpha;
    };
    std::vector<Entry> _entries;
};

/*
 * Splits a fade-in into two steps: the constructor notes the alphas and hides the sprites, and
 * `StartFading` enables them and builds the tweens back to those alphas.
 */
#include "episodes/framework/EpisodeAnimationFader.h"

EpisodeAnimationFader::EpisodeAnimationFader(const std::vector<SpriteRenderer*>& renderers) {
    // All alphas are read first, since a renderer may be listed twice.
    for (SpriteRenderer* const renderer : renderers) _entries.push_back({renderer, renderer->Alpha()});
    for (SpriteRenderer* const renderer : renderers) {
        renderer->SetColor({1, 1, 1, 0});
        renderer->SetEnabled(false);
    }
}

Sequence EpisodeAnimationFader::StartFading(float duration, Component* owner) const {
    Sequence sequence(owner);
    // Fixes the length of the sequence, even if there is nothing to fade.
    sequence.AppendInterval(duration);
    for (const auto& [renderer, initialAlpha] : _entries) {
        // The sprite may have been destroyed since the constructor ran.
        if (!renderer) continue;
        renderer->SetEnabled(true);
        sequence.Insert(0, FadeTo(renderer, initialAlpha, duration));
    }
    return sequence;
}

#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Sorting.h"

/// The way in and out that the race's two bubbles share.
namespace BubblePop {

inline void AppendIn(Sequence& sequence, SceneObject* container) {
    container->SetLocalScale(0.5f);
    sequence.Append(ScaleTo(container, 1.1f, 0.15f)).Append(ScaleTo(container, 1, 0.05f));
}

inline void InsertFadeIn(Sequence& sequence, RendererBase& renderer, float alpha = 1) {
    renderer.SetAlpha(0);
    sequence.Insert(0, FadeTo(&renderer, alpha, 0.15f));
}

inline void AppendOut(Sequence& sequence, SceneObject* container) {
    sequence.Append(ScaleTo(container, 1.2f, 5 / 60.0f)).Append(ScaleTo(container, 0.5f, 8 / 60.0f));
}

/// The fade ends with the sequence.
inline void InsertFadeOut(Sequence& sequence, RendererBase& renderer) {
    constexpr float duration = 0.1f;
    sequence.Insert(sequence.Duration() - duration, FadeTo(&renderer, 0, duration));
}

}  // namespace BubblePop

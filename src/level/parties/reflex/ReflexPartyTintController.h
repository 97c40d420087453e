#pragma once

#include "app/levels/MatchType.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// Shows a sprite in a cube colour, keeping its light and shade.
class ReflexPartyTintController final : public Component {
public:
    static void Describe(Description<ReflexPartyTintController>&) {}

    void Initialize(SpriteRenderer& target);
    /// `None` is grey.
    void SetTint(MatchType matchType);

private:
    Ref<SpriteRenderer> _target;
};

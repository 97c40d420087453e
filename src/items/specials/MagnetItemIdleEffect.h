#pragma once

#include "app/levels/MatchType.h"
#include "app/resources/ItemResourcesObject.h"
#include "app/ui/Sorting.h"
#include "engine/animation/Tween.h"
#include "engine/render/SpriteRenderer.h"

/// A gleam that runs over one magnet of the board at a time.
class MagnetItemIdleEffect final : public Component {
public:
    static void Describe(Description<MagnetItemIdleEffect>& d);

    void Initialize();
    void PlayMagnetShine(MatchType color, SceneObject* parent, Sorting sorting);
    void Kill();

    void OnDestroy() override { _sequence.Kill(); }

private:
    Ref<SpriteRenderer> _magnetSpriteRenderer;
    Asset<ItemResourcesObject> _magnetItemResources;
    Sequence _sequence;
};

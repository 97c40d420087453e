#pragma once

#include "app/ui/Sorting.h"
#include "app/util/Direction.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"

class ParticleSystem;
class SpriteRenderer;

/// Shows ice that freezes across a cell. It destroys its object when it is done.
class IceSpreadAnimation final : public Component {
public:
    static void Describe(Description<IceSpreadAnimation>& d);

    void SetSorting(Sorting sorting);
    /// `direction` points from the old ice to this cell.
    void StartAnimation(Direction direction, std::function<void()> onComplete);

private:
    static constexpr float FreezeDuration = 0.8f;

    void PlayParticles(Direction direction);

    Ref<SpriteRenderer> _iceCubeRenderer;
    std::vector<Asset<Sprite>> _dissolveMaps;  // right, left, up, down
    Ref<ParticleSystem> _smoke, _snow;
};

#pragma once

#include "engine/assets/Template.h"
#include "engine/core/SceneObject.h"

class ParticleController;
class SpriteRenderer;

/// A slot of the rescue scene, which one key or totem flies to.
class RescueLevelGoal : public Component {
public:
    static void Describe(Description<RescueLevelGoal>& d);

    Ref<SceneObject> TargetTransform;
    Ref<::SpriteRenderer> SpriteRenderer, LeftLightSpriteRenderer, RightLightSpriteRenderer;
    Template<ParticleController> CollectParticle;
    std::vector<Ref<::SpriteRenderer>> TutorialSprites;

    virtual void OnCollectedItemHit() = 0;
    void SetSortingOffset(int offset);
    void SetTutorialSpriteSortingLayerId(int layerId);

protected:
    static void PlayParticle(const Template<ParticleController>& source, Vec3 position);
};

/// A place on the totem pole. It is hidden until its totem arrives.
class RescueLevelTotemGoal final : public RescueLevelGoal {
public:
    static void Describe(Description<RescueLevelTotemGoal>& d) { d.Base<RescueLevelGoal>(); }

    void OnCollectedItemHit() override;
};

/// A locked grate in the shaft. Its key destroys it.
class RescueLevelGiantKeyGoal final : public RescueLevelGoal {
public:
    static void Describe(Description<RescueLevelGiantKeyGoal>& d);

    Template<ParticleController> LockParticle;
    std::vector<Ref<::SpriteRenderer>> SurfaceSprites;

    void OnCollectedItemHit() override;
    /// Hides the parts that only a grate below ground has.
    void PrepareForTheSurface();
};

#pragma once

#include "items/LayeredItem.h"
#include "items/collect/PathCollectAnimation.h"

class Animator;

/// Opens hit by hit. The last one sets the pearl free, which flies to its goal.
class OysterItem final : public LayeredItem {
public:
    static void Describe(Description<OysterItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;

protected:
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;

private:
    enum Particle { ExplodeParticle, LayerParticle };
    void ShowLayers();
    void Collect(const ExecuteBy& executeBy);

    Ref<Animator> _animator;
    std::vector<Ref<SceneObject>> _lastStateSprites;  // the shell, which stays behind
};

/// Sinks, then shoots up faster and faster.
class OysterCollectAnimation final : public PathCollectAnimation {
public:
    using PathCollectAnimation::PathCollectAnimation;

protected:
    Flight PlanFlight(Vec3 endPosition) const override;
};

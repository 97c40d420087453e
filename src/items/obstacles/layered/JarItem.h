#pragma once

#include "items/LayeredItem.h"

class Animator;

/// The first hit breaks lid and glass: the jam sticks to its cell from then on. The second one splashes it.
class JarItem final : public LayeredItem {
public:
    static void Describe(Description<JarItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    bool CanFall() const override { return LayerCount() == 2; }
    void DestroyItem() override;
    void OnRecycle() override;

protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    enum Particle { SplashParticle, GlassParticle };
    Routine Splash(ExecuteBy executeBy);

    Ref<Animator> _animator;  // on an object of its own
    Ref<SceneObject> _secondLayer, _firstLayerParent;
};

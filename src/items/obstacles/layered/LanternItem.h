#pragma once

#include "items/LayeredItem.h"

class Animator;

/// The first hit lights it, the second one takes it.
class LanternItem final : public LayeredItem {
public:
    static void Describe(Description<LanternItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

protected:
    void Execute(const ExecuteBy& executeBy) override;

private:
    enum Particle { ExplodeParticle, LightParticle };
    Ref<Animator> _animator;
};

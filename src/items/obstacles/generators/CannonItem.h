#pragma once

#include "app/util/Direction.h"
#include "items/obstacles/generators/GeneratorItem.h"

class Animator;

/// Shoots one balloon onto the board for each hit, and explodes when the level needs no more balloons.
class CannonItem final : public GeneratorItem {
public:
    static void Describe(Description<CannonItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;
    /// Called by the animator at the moment of the shot.
    void OnThrowStarted();

protected:
    void OnExecute(const ExecuteBy&) override {}
    void OnGenerate(Cell& target) override;
    void OnCancel() override {}
    void OnExplode(const ExecuteBy& executeBy) override;

private:
    enum Particle { LayerExplodeParticle, ExplodeParticle };

    Ref<SortingGroup> _sortingGroup;
    Ref<SceneObject> _particleContainer, _directionContainer;  // the muzzle, and what is mirrored to face left
    Ref<Animator> _animator;
    Direction _direction = Direction::Right;
};

#include "items/obstacles/generators/CannonItem.h"

#include "app/resources/ResourcesService.h"
#include "board/grid/Grid.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "items/obstacles/generators/CannonThrowSubItem.h"

REGISTER_COMPONENT(CannonItem);

void CannonItem::Describe(Description<CannonItem>& d) {
    d.Base<GeneratorItem>();
    FIELDS(_sortingGroup, _particleContainer, _directionContainer, _animator);
    METHOD(OnThrowStarted);
}

void CannonItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    Data::Level::ItemData balloon;
    balloon.set_itemtype(ItemType::BalloonItem);
    GeneratorItem::Initialize(itemData, resources, balloon);
    _direction = Direction(itemData.orientation());
    if (_direction == Direction::Left) _directionContainer->SetLocalScale(Vec2(-1, 1));
}

void CannonItem::ChangeSorting(::Sorting sorting) {
    ItemBase::ChangeSorting(sorting);
    sorting.ApplyTo(*_sortingGroup);
}

void CannonItem::OnGenerate(Cell& target) {
    const auto source = ResourcesService::Instance().GetTemplate<CannonThrowSubItem>("SubItems/CannonThrowSubItem");
    PoolingExtensions::Spawn(source, target.Grid.Container.Get())
        ->Initialize(RootItem()->LogicalCell()->FixedPosition, target, _direction, GetTargetItemData());
    _animator->SetTrigger("shoot");
}

void CannonItem::OnThrowStarted() {
    AudioService::Instance().Play(AudioTag::Item_Cannon_Fire);
    PlayParticleAt(LayerExplodeParticle, _particleContainer->Position());
}

void CannonItem::OnExplode(const ExecuteBy&) { PlayHitEffect(AudioTag::Item_Cannon_Explode, ExplodeParticle); }

#include "items/obstacles/layered/PomegranateItem.h"

#include "app/resources/ItemResourcesObject.h"
#include "board/goals/LevelGoalService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(PomegranateItem);

void PomegranateItem::Describe(Description<PomegranateItem>& d) {
    d.Base<LayeredItem>();
    FIELD(_animator);
}

void PomegranateItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(itemData.layercount());
    SetSprite();
}

void PomegranateItem::SetSprite() {
    _spriteRenderers[0]->SetSprite(ItemResourcesObject()->GetSprite(LayerCount() - 1));
}

void PomegranateItem::Execute(const ExecuteBy& executeBy) {
    const int lost = LayerCount() - 1;  // also the index of its particle
    if (lost > 0) {
        _burst.Kill();
        _burst =
            DelayedCall(0.04f, [this, lost] { PlayHitEffect(AudioTag::Item_Pomegranate_LayerExplode, lost); }, this);
        _animator->PlayAt(LayerCount() == 3 ? "Layer3" : "Layer2", 0);
        SetLayerCount(lost);
        SetSprite();
        return;
    }
    PlayHitEffect(AudioTag::Item_Pomegranate_LayerExplode, 0);
    AudioService::Instance().Play(AudioTag::Item_Pomegranate_Explode);
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}

void PomegranateItem::OnBeforeRemove() {
    _burst.Kill();
    ItemBase::OnBeforeRemove();
}

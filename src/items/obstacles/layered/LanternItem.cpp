#include "items/obstacles/layered/LanternItem.h"

#include "app/ui/effects/ParticleController.h"
#include "board/goals/LevelGoalService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"

REGISTER_COMPONENT(LanternItem);

void LanternItem::Describe(Description<LanternItem>& d) {
    d.Base<LayeredItem>();
    FIELD(_animator);
}

void LanternItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(2);
}

void LanternItem::Execute(const ExecuteBy& executeBy) {
    if (LayerCount() > 1) {
        SetLayerCount(LayerCount() - 1);
        _animator->PlayAt("Layer", 0);
        AudioService::Instance().Play(AudioTag::Item_Lantern_Activate);
        if (ParticleController* const light = SpawnParticle(LightParticle)) {
            light->Object()->SetParent(Object());  // it may fall while it flares up
            light->Play();
        }
        return;
    }
    PlayHitEffect(AudioTag::Item_Lantern_Explode, ExplodeParticle);
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}

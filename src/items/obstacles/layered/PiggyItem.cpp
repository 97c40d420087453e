#include "items/obstacles/layered/PiggyItem.h"

#include "app/AudioTag.h"
#include "board/goals/LevelGoalService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "items/effects/FallDeformAnimation.h"

REGISTER_COMPONENT(PiggyItem);

void PiggyItem::Describe(Description<PiggyItem>& d) {
    d.Base<LayeredItem>();
    FIELD(_animator);
}

void PiggyItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(2);
    ShowLayer();
}

void PiggyItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    SetLayerCount(2);
    ShowLayer();
}

void PiggyItem::ShowLayer() {
    _spriteRenderers[Whole]->SetEnabled(LayerCount() == 2);
    _spriteRenderers[BrokenOpen]->SetEnabled(LayerCount() != 2);
}

std::unique_ptr<FallDeformAnimation> PiggyItem::GetFallDeformAnimation() {
    return std::make_unique<OwnFallDeformAnimation>(*this, [this] { PlayFallAnimation(); });
}

void PiggyItem::PlayFallAnimation() { _animator->PlayAt(LayerCount() == 2 ? "Layer2Fall" : "Layer1Fall", 0); }

bool PiggyItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return (LayerCount() < 2 || executeBy.ExecuteClass == ExecuteClass::Booster) &&
           ItemBase::IsExecutionConditionsMet(executeBy);
}

void PiggyItem::Execute(const ExecuteBy& executeBy) {
    if (LayerCount() > 1) {
        SetLayerCount(LayerCount() - 1);
        ShowLayer();
        _animator->PlayAt("Layer", 0);
        return PlayHitEffect(AudioTag::Item_Piggy_Explode, LayerParticle);
    }
    PlayHitEffect(AudioTag::Item_Piggy_Coin, ExplodeParticle);
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}

#include "items/obstacles/large/GiantGnomeItem.h"

#include "app/resources/ItemResourcesObject.h"
#include "board/goals/LevelGoalService.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/effects/WrongMoveAnimation.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(GiantGnomeItem);

void GiantGnomeItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    RectangularGiantItem::Initialize(itemData, resources, {2, 2});
    SetLayerCount(itemData.layercount());
    SetSprite();
}

void GiantGnomeItem::SetSprite() { _spriteRenderers[0]->SetSprite(_resources->GetSprite(LayerCount() - 1)); }

std::unique_ptr<WrongMoveAnimation> GiantGnomeItem::GetWrongMoveAnimation() {
    return std::make_unique<DefaultWrongMoveAnimation>(*this, WrongMoveShakeStrength, WrongMoveDurationMultiplier);
}

bool GiantGnomeItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.ExecuteClass == ExecuteClass::Booster && ItemBase::IsExecutionConditionsMet(executeBy);
}

void GiantGnomeItem::Execute(const ExecuteBy& executeBy) {
    SceneObject* const body = RelativeContainer();
    if (LayerCount() < 2) {
        PlayParticleAt(ExplodeParticle, body->Position());
        AudioService::Instance().Play(AudioTag::Item_GiantGnome_Explode);
        ItemBase::Execute(executeBy);
        LevelGoalService::Instance().DecreaseGoal(GoalType);
        return;
    }
    PlayParticleAt(LayerParticle, body->Position());
    SetLayerCount(LayerCount() - 1);
    SetSprite();
    AudioService::Instance().Play(AudioTag::Item_GiantGnome_Layer_Explode);
    _shakeSequence.Kill();
    body->SetLocalPosition(Vec2(0.5f, 0.5f));
    _shakeSequence = ShakePosition(body, 0.4f, Vec2(0.1f, 0.1f), 15).SetEase(Ease::InExpo);
}

void GiantGnomeItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    SetLayerCount(1);
    ItemBase::ExecuteByGloveItem(executeBy);
}

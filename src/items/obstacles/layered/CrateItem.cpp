#include "items/obstacles/layered/CrateItem.h"

#include "app/AudioTag.h"
#include "app/resources/ItemResourcesObject.h"
#include "board/goals/LevelGoalService.h"
#include "engine/render/SpriteRenderer.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(CrateItem);
REGISTER_COMPONENT(ColorCrateItem);

void CrateItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    SetLayerCount(itemData.layercount());
    SetSprite();
}

void CrateItem::SetSprite() { _spriteRenderers[0]->SetSprite(ItemResourcesObject()->GetSprite(SpriteIndex())); }

void CrateItem::Execute(const ExecuteBy& executeBy) {
    if (LayerCount() > 1) {
        PlayHitEffect(AudioTag::Item_Crate_Layer_Explode, LayerParticle, _color);
        SetLayerCount(LayerCount() - 1);
        SetSprite();
        _shake.Kill(KillMode::Complete);
        _shake = ShakePosition(RelativeContainer(), 0.12f, Vec2(0.04f, 0.04f), 30);
        return;
    }
    PlayHitEffect(AudioTag::Item_Crate_Explode, ExplodeParticle, _color);
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}

// ---- in the colours of the cubes ----

void ColorCrateItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    _color = ::MatchType(itemData.color());
    CrateItem::Initialize(itemData, resources);
}

void ColorCrateItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    constexpr int AllColors = 18;
    _spriteRenderers[0]->SetSprite(resources->GetSprite(AllColors));
}

bool ColorCrateItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.BreaksColor(_color) && CrateItem::IsExecutionConditionsMet(executeBy);
}

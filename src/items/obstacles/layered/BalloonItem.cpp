#include "items/obstacles/layered/BalloonItem.h"

#include "app/AudioTag.h"
#include "app/resources/ItemResourcesObject.h"
#include "board/goals/LevelGoalService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/effects/FallDeformAnimation.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(BalloonItem);
REGISTER_COMPONENT(ColorBalloonItem);

std::unique_ptr<FallDeformAnimation> BalloonItem::GetFallDeformAnimation() {
    return std::make_unique<BalloonFallDeformAnimation>(*this);
}

void BalloonItem::Execute(const ExecuteBy& executeBy) {
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    PlayHitEffect(AudioTag::Item_Balloon_Explode, 0);
    ItemBase::Execute(executeBy);
}

void BalloonItem::PlayAppearAnimation() {
    _appearSequence.Kill();
    Object()->SetLocalScale(1);
    _appearSequence = Sequence(this);
    for (const float scale : {0.85f, 1.1f, 0.95f, 1.05f, 1.f}) _appearSequence.Append(ScaleTo(Object(), scale, 0.1f));
}

void BalloonItem::OnBeforeRemove() {
    _appearSequence.Kill(KillMode::Complete);  // restores the scale for the next use
    ItemBase::OnBeforeRemove();
}

void BalloonItem::DestroyItem() { PoolingExtensions::Recycle(*this); }

// ---- in the colours of the cubes ----

void ColorBalloonItem::Initialize(const Data::Level::ItemData& itemData,
                                  const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    _color = ::MatchType(itemData.color());
    _spriteRenderers[0]->SetSprite(resources->GetSprite(int(_color) - 1));
}

void ColorBalloonItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    constexpr int AllColors = 6;
    _spriteRenderers[0]->SetSprite(resources->GetSprite(AllColors));
}

std::unique_ptr<FallDeformAnimation> ColorBalloonItem::GetFallDeformAnimation() {
    return std::make_unique<BalloonFallDeformAnimation>(*this);
}

bool ColorBalloonItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.BreaksColor(_color) && ItemBase::IsExecutionConditionsMet(executeBy);
}

void ColorBalloonItem::Execute(const ExecuteBy& executeBy) {
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    PlayHitEffect(AudioTag::Item_Balloon_Explode, 0, _color);
}

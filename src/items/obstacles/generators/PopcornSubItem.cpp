#include "items/obstacles/generators/PopcornSubItem.h"

#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/SortingService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "items/ItemType.h"

REGISTER_COMPONENT(PopcornSubItem);

void PopcornSubItem::Describe(Description<PopcornSubItem>& d) {
    FIELDS(_animator, _popcornSpriteRenderer, _popcornShadowSpriteRenderer, _popcornSprites);
}

void PopcornSubItem::StartCollect(Vec3 startPosition) {
    LevelGoalService& goals = LevelGoalService::Instance();
    Object()->SetPosition(startPosition);
    const bool isCounted = goals.DecreaseGoal(GoalType::PopcornGoal, {.delayed = true});

    const Asset<Sprite>& sprite = _popcornSprites[size_t(Random::Integer(0, int(_popcornSprites.size())))];
    const Sorting sorting = SortingService::Instance().GetSortingForCollection();
    _popcornShadowSpriteRenderer->SetSprite(sprite);
    _popcornSpriteRenderer->SetSprite(sprite);
    sorting.ApplyTo(*_popcornShadowSpriteRenderer);
    sorting.ApplyTo(*_popcornSpriteRenderer, 1);
    _animator->PlayAt("Collect", 0);

    const auto onArrived = [this, isCounted] {
        if (isCounted) LevelGoalService::Instance().DecreaseDelayedCollectCount(GoalType::PopcornGoal);
        Destroy(Object());
    };
    std::make_shared<PopcornCollectAnimation>(Object(), sorting.Order)
        ->TryPlayCollectAnimation(goals.GetGoalDisplayPosition(GoalType::PopcornGoal), onArrived,
                                  [this] { Destroy(Object()); });
    LevelScoreService::Instance().IncreaseScore(ItemScoreConstants::DefaultItem);
}

void PopcornCollectAnimation::AppendAnimation(Vec3 endPosition) {
    const Vec3 start = Target->Position() + Vec2(0, 0.4f);
    const float duration = Distance(start, endPosition) * DurationFactor;
    Target->SetPosition(start);
    CollectSequence.Append(MoveWorldYTo(Target, start.y + 2.18f, 19 / 60.f).SetEase(Ease::InOutCubic));
    CollectSequence.Append(MoveWorldYTo(Target, start.y + 1.94f, 10 / 60.f).SetEase(Ease::InQuad));
    CollectSequence.Append(MoveWorldYTo(Target, start.y + 1.22f, 8 / 60.f).SetEase(Ease::OutSine));
    CollectSequence.Join(
        MoveWorldXTo(Target, start.x + (endPosition.x - start.x) / 20, 8 / 60.f).SetEase(Ease::InCubic));
    CollectSequence.Append(MoveWorldYTo(Target, endPosition.y, duration).SetEase(Ease::InOutSine));
    CollectSequence.Join(MoveWorldXTo(Target, endPosition.x, duration));
}

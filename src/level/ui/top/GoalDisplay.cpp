#include "level/ui/top/GoalDisplay.h"

#include "app/resources/ResourcesService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "protocol/level/GoalData.pb.h"

REGISTER_COMPONENT(GoalDisplay);

void GoalDisplay::Describe(Description<GoalDisplay>& d) {
    d.Base<CollectDisplay>();
    FIELD(AmountText);
}

void GoalDisplay::Initialize(const Data::Level::GoalData& goalData) {
    // A retry may come while items still fly here: they never arrive.
    _checkRoutine.Kill();
    ResetCollectAnimation();
    HideCheckMark();
    _goalType = goalData.goaltype();
    _isGoalCheckPlayed = false;
    GoalSpriteRenderer->Object()->SetLocalScale(GoalDisplayScale);
    GoalSpriteRenderer->SetSprite(ResourcesService::Instance().GetGoalSprite(_goalType));
    AmountText->SetText(std::to_string(goalData.amount()));
    AmountText->Object()->SetActive(true);
}

void GoalDisplay::UpdateAmount(int amount) {
    AmountText->SetText(std::to_string(std::max(amount, 0)));
    if (amount > 0 || !ShouldPlayCheckAnimation()) return;
    AmountText->Object()->SetActive(false);
    if (_isGoalCheckPlayed) return;
    _isGoalCheckPlayed = true;
    _checkRoutine = PrepareRoutine([this] { return PlayCheckAnimation(); });
    _checkRoutine.Start();
}

/// Some goals are produced by another goal's items, so they aren't complete while that goal is open.
bool GoalDisplay::ShouldPlayCheckAnimation() const {
    LevelGoalService& goals = LevelGoalService::Instance();
    const int source = GoalTypeExtensions::ToSourceGoal(_goalType);
    return !goals.DoesGoalExist(source) || goals.IsGoalCompleted(source, false);
}

Routine GoalDisplay::PlayCheckAnimation() {
    co_await While([this] { return IsAnyOnItsWay(); });
    PlayCheckMark();
}

void GoalDisplay::StartFadeOutAnimation(float duration) {
    _goalFadeOutSequence.Kill();
    _goalFadeOutSequence = Sequence(this);
    _goalFadeOutSequence.Append(FadeTo(GoalSpriteRenderer, 0, duration));
    _goalFadeOutSequence.Join(FadeTo(AmountText, 0, duration));
    _goalFadeOutSequence.Join(FadeTo(CheckSprite, 0, duration));
}

void GoalDisplay::OnDestroy() {
    _goalFadeOutSequence.Kill();
    CollectDisplay::OnDestroy();
}
